import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';
import type { ProductInfo } from '#web/document/context';
import { datesOfMost } from '#web/document/layout/automatic/choosing/chapters-by-date';
import { coverTitleOf, writtenTitle } from '#web/document/pages/cover-title';
import { productKind } from '#web/document/product-traits';
import type { PageObject, Project, Text } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { isNote } from '#web/document/texts/text-roles';
import { photosToDesign } from './auto-design/look-at';
import type { ProjectSession } from './project-session';

/**
 * Today's date as the name of a new project, for example "07.03.26". The format depends on the country. Swedish dates
 * begin with the year, which only four digits reveal.
 */
export const todayAsName = (): string =>
  new DateFormat(dateLocale, {
    day: '2-digit',
    month: '2-digit',
    year: dateLocale.startsWith('sv') ? 'numeric' : '2-digit',
  }).format();

/**
 * Whether the program made up the name: a date, for photos from the library after the kind of product and "_". Those
 * dates have four digits for the year.
 */
const isDate = (name: string): boolean => /^([^_]+_\d\d\.\d\d\.\d{4}|\d+([-./ ]+\d+){2}\.?)$/.test(name);

/** The name that the customer has given the project, without the "(Kopie)" of a copy. Empty if there is none yet. */
export function chosenName({ projectName, product, texts }: ProjectSession): string {
  const ofCopy = String(texts.instant('lite.editor_workspace.copy_name', { value1: '' }));
  let name = projectName();
  while (ofCopy && name.endsWith(ofCopy)) name = name.slice(0, -ofCopy.length);
  return isDate(name) || name === product().name ? '' : name;
}

export const isUnnamed = (session: ProjectSession): boolean => !chosenName(session);

/**
 * Suggests a title for a book: the one on its cover, the one that the customer wanted before, the project's name, or
 * the dates of its photos.
 */
export const suggestedTitle = (session: ProjectSession): string =>
  writtenTitle(session.editor.project()) ||
  session.wish().title ||
  chosenName(session) ||
  datesOfMost(photosToDesign(session), dateLocale);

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
