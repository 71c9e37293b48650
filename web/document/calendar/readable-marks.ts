import { isOver } from '../placement/bounds';
import type { ProjectContext } from '../context';
import { colourOfPicture, contrast, colourBehind, standingOut } from '../designs/readable-texts';
import type { Month, MonthGrid, Page, Project } from '../project';
import type { AreaMark, Mark } from './marks';

/** More contrast than this makes no letter easier to read. */
const ENOUGH = 7;

/** What a month shows on its page, where it can be read on whatever lies behind it. */
export function marksOnPage(
  grid: MonthGrid,
  month: Month,
  { objects }: Page,
  { calendar }: Project,
  context: ProjectContext,
): readonly Mark[] | undefined {
  const marks = calendar && context.monthMarks?.(grid, month, calendar);
  const ground = marks && colourBehind(grid, objects, colourOfPicture(context));
  return ground ? readableMarks(marks, ground) : marks;
}

/**
 * A month on another colour than white: its letters stand out there about as much as on paper, pale ones little. Those on a
 * field of the month's own stay. The same marks where that changes none.
 */
function readableMarks(marks: readonly Mark[], ground: string): readonly Mark[] {
  const fields = marks.filter(
    (mark): mark is AreaMark => mark.kind === 'area' && !!mark.fill && (mark.opacity ?? 1) > 0.5,
  );
  const readable = marks.map((mark) => {
    if (mark.kind !== 'text') return mark;
    const colour = fields.some((field) => isOver(mark, field)) ? mark.colour : readableOn(mark.colour, ground);
    return colour === mark.colour ? mark : { ...mark, colour };
  });
  return readable.every((mark, index) => mark === marks[index]) ? marks : readable;
}

function readableOn(colour: string, ground: string): string {
  const wanted = Math.min(contrast(colour, '#ffffff'), ENOUGH);
  return contrast(colour, ground) >= 0.85 * wanted ? colour : standingOut(colour, ground, wanted);
}
