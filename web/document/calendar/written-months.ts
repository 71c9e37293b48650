import { getDays, gridMonths, weekdayOf } from '../months';
import type { Project } from '../project';
import { dateKey, type LanguageTexts } from './texts';

/**
 * Counts how far the stored months of a project differ from these texts: months with another name, and days that are a
 * holiday in only one of the two. Sundays don't count, because they always look the same.
 */
export function differencesFrom({ months, holidays }: LanguageTexts, project: Project): number {
  const shown = gridMonths(project);
  const grids = project.pages.flatMap(({ objects }) => objects);
  return grids.reduce((sum, grid) => {
    const month = shown.get(grid.elementId);
    if (!month || grid.elementType !== 'calendar-grid' || !grid.cells) return sum;
    const texts = (kind: string) => grid.cells!.filter(({ typeInternal }) => typeInternal === kind);
    const renamed = texts('text_month').filter(({ text }) => text !== months[month.month]);
    const marked = new Set(texts('holidayText').map(({ index }) => Number(index)));
    const days = Array.from({ length: getDays(month) }, (_, index) => index + 1);
    const others = days.filter(
      (day) => weekdayOf(month, day) !== 'SUN' && marked.has(day) !== holidays.has(dateKey(month, day)),
    );
    return sum + renamed.length + others.length;
  }, 0);
}
