import type { ProjectContext } from '../context';
import { isGrey } from '../designs/packs/palette';
import { colourOfPicture, contrast, colourBehind, withContrast } from '../designs/readable-texts';
import { isOver } from '../placement/bounds';
import type { Box, Month, MonthGrid, Page, Project } from '../project';
import { wordsIn } from '../texts/make-room';
import type { AreaMark, Mark, TextMark } from './marks';

/** Contrast beyond this value doesn't make letters more readable. */
const ENOUGH = 7;
/** Large coloured letters need less contrast. With more of it, Sundays would look like other days. */
const ENOUGH_FOR_COLOURS = 3;
const LARGE = 12;

/** What a month shows on its page, in colours that are readable on the objects behind it. */
export function marksOnPage(
  grid: MonthGrid,
  month: Month,
  { objects }: Page,
  { calendar }: Project,
  context: ProjectContext,
): readonly Mark[] | undefined {
  const marks = calendar && context.monthMarks?.(grid, month, calendar);
  if (!marks) return undefined;
  const place = objects.indexOf(grid);
  const behind = objects.slice(0, place < 0 ? undefined : place);
  const colourOf = colourOfPicture(context);
  return readableMarks(marks, (mark) => colourBehind(grid.angle ? grid : wordsOnPage(mark, grid), behind, colourOf));
}

function wordsOnPage(mark: TextMark, { left, top }: MonthGrid): Box {
  const words = wordsIn({ ...mark, fontSize: mark.size, textAlign: mark.align });
  return { ...words, left: left + words.left, top: top + words.top };
}

/**
 * Adapts the colours of a month's texts to what lies behind each of them, so that they contrast about as much as on
 * white paper; pale texts stay pale. Texts on a coloured field of the month itself keep their colour. Returns the same
 * marks if nothing changes.
 */
function readableMarks(marks: readonly Mark[], groundOf: (mark: TextMark) => string | undefined): readonly Mark[] {
  const fields = marks.filter(
    (mark): mark is AreaMark => mark.kind === 'area' && !!mark.fill && (mark.opacity ?? 1) > 0.5,
  );
  const readable = marks.map((mark) => {
    if (mark.kind !== 'text') return mark;
    const ground = fields.some((field) => isOver(mark, field)) ? undefined : groundOf(mark);
    const colour = ground ? readableOn(mark, ground) : mark.colour;
    return colour === mark.colour ? mark : { ...mark, colour };
  });
  return readable.every((mark, index) => mark === marks[index]) ? marks : readable;
}

function readableOn({ colour, size }: TextMark, ground: string): string {
  const enough = size < LARGE || isGrey(colour) ? ENOUGH : ENOUGH_FOR_COLOURS;
  const wanted = Math.min(contrast(colour, '#ffffff'), enough);
  return contrast(colour, ground) >= 0.85 * wanted ? colour : withContrast(colour, ground, wanted);
}
