import { dateLocale } from '#web/core/edition/globals';
import { titleOf } from '#web/document/pages/cover-title';
import type { PageObject, Project, Text } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';

/** The name of a new project: "07.03.26", or as its country writes that. */
export const today = (): string =>
  new Intl.DateTimeFormat(dateLocale, { day: '2-digit', month: '2-digit', year: '2-digit' }).format();

/** Whether nobody has chosen the name yet. */
export const isDate = (name: string): boolean => /^\d+([-./ ]+\d+){2}\.?$/.test(name);

/**
 * The name under which a project is stored: its title, or what a card says on its front, tells more than the day on which
 * it was begun.
 */
export function tellingName(name: string, { pages }: Pick<Project, 'pages'>): string {
  const cover = pages.find(({ kind }) => kind === 'cover');
  const isTyped = (object: PageObject): object is Text => object.elementType === 'text' && isPrinted(object);
  const title = isDate(name) && (cover ? titleOf(cover) : pages[0]?.objects.find(isTyped));
  const words = title && title.text !== title.pt ? title.text.replace(/\s+/g, ' ').trim() : '';
  return words.slice(0, 100) || name;
}
