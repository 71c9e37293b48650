import type { ProjectContext } from '../../../context';
import type { PhotoRecord } from '../../../photo-record';
import { isFilled, type Project, type Text } from '../../../project';
import { isHeading } from '../../../texts/text-roles';
import { chaptersByDate, cutInEvents } from '../choosing/chapters-by-date';
import { inTime } from '../choosing/choose-photos';

/**
 * Returns the number of the chapter for each page of a book, by the page's id. Each heading begins a chapter. Without
 * headings, the dates of the photos decide.
 */
export function chaptersOfPages(
  { pages }: Pick<Project, 'pages'>,
  photo: (image: string) => PhotoRecord | undefined,
): ReadonlyMap<string, number> {
  const spreads = pages.filter(({ kind }) => kind === 'spread');
  const opening = new Set(spreads.filter(({ objects }) => objects.some(isHeading)));
  if (opening.size < 2) {
    const shown = spreads.map(({ objects }) =>
      objects.filter(isFilled).flatMap(({ currentImageName }) => photo(currentImageName!) ?? []),
    );
    const events = cutInEvents(inTime(shown.flat()));
    const eventOf = new Map(events.flatMap((event, number) => event.map(({ Image }) => [Image, number] as const)));
    let last = 0;
    spreads.forEach((page, index) => {
      const first = Math.min(...shown[index]!.map(({ Image }) => eventOf.get(Image)!));
      if (first > last && first < Infinity) opening.add(page);
      if (first < Infinity) last = Math.max(last, first);
    });
  }
  let chapter = 0;
  return new Map(spreads.map((page, index) => [page.id, (chapter += Number(index > 0 && opening.has(page)))]));
}

/** The headings of a book that the automatic design has written in this language: the dates of its chapters. */
export function datedHeadings(
  { pages }: Pick<Project, 'pages'>,
  { photo }: Pick<ProjectContext, 'photo'>,
  language: string,
): readonly Text[] {
  const objects = pages.flatMap((page) => (page.kind === 'cover' ? [] : page.objects));
  const shown = objects.filter(isFilled).flatMap(({ currentImageName }) => photo(currentImageName!) ?? []);
  const dates = new Set(chaptersByDate(inTime(shown), language).map(({ title }) => title));
  return objects.filter(isHeading).filter(({ text }) => dates.has(text));
}
