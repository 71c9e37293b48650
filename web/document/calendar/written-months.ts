import { getDays, gridMonths, weekdayOf } from '../months';
import type { Project } from '../project';
import { dateKey, type LanguageTexts } from './texts';

/**
 * How far the months of a project were stored with other words than these: how many have another name, and how many days are
 * holidays in one of the two alone. Sundays look alike in any case.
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
