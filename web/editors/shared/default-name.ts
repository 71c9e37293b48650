import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';
import type { ProductInfo } from '#web/document/context';
import { datesOfMost } from '#web/document/layout/automatic/choosing/chapters-by-date';
import { coverTitleOf } from '#web/document/pages/cover-title';
import { productKind } from '#web/document/product-traits';
import type { PageObject, Project, Text } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { isNote } from '#web/document/texts/text-roles';
import { photosFor } from './auto-design/look-at';
import type { ProjectSession } from './project-session';

/** Today's date as the name of a new project, for example "07.03.26". The format depends on the country. */
export const todayAsName = (): string =>
  new DateFormat(dateLocale, { day: '2-digit', month: '2-digit', year: '2-digit' }).format();

/** Whether the program made up the name: a date, for photos from the library after the kind of product and "_". */
const isDate = (name: string): boolean => /^([^\s_]+_)?\d+([-./ ]+\d+){2}\.?$/.test(name);

/** Whether nobody has chosen the project's name yet. */
export const isUnnamed = ({ projectName, product }: ProjectSession): boolean =>
  isDate(projectName()) || projectName() === product().name;

/**
 * Suggests a title for a book: the one that the customer wanted before, the project's name, or the dates of its photos.
 */
export function suggestedTitle(session: ProjectSession): string {
  const { editor, photos, projectName, wish } = session;
  if (wish().title) return wish().title!;
  return isUnnamed(session) ? datesOfMost(photosFor(editor.project(), photos), dateLocale) : projectName();
}

/**
 * The name under which a project is stored. A date is replaced by the title of the book or the text on the front of a
 * card, which say more. A card or picture without text is named after its product.
 */
export function descriptiveName(
  name: string,
  { pages }: Pick<Project, 'pages'>,
  product: Pick<ProductInfo, 'name' | 'preview'>,
): string {
  const cover = pages.find(({ kind }) => kind === 'cover');
  const isTyped = (object: PageObject): object is Text =>
    object.elementType === 'text' && isWritten(object) && !isNote(object);
  const title = isDate(name) && (cover ? coverTitleOf(cover) : pages[0]?.objects.find(isTyped));
  const words = title ? title.text.replace(/\s+/g, ' ').trim() : '';
  return words.slice(0, 100) || (isDate(name) && productKind(product.preview) === 'INPAGE' && product.name) || name;
}
