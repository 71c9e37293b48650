import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';
import type { ProductInfo } from '#web/document/context';
import { datesOf } from '#web/document/layout/automatic/choosing/chapters-by-date';
import { coverTitleOf } from '#web/document/pages/cover-title';
import { productKind } from '#web/document/product-traits';
import type { PageObject, Project, Text } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { isNote } from '#web/document/texts/text-roles';
import { photosFor } from './auto-design/look-at';
import type { ProjectSession } from './project-session';

/** The name of a new project: "07.03.26", or as its country writes that. */
export const today = (): string =>
  new DateFormat(dateLocale, { day: '2-digit', month: '2-digit', year: '2-digit' }).format();

/** A name that the program made up. */
const isDate = (name: string): boolean => /^\d+([-./ ]+\d+){2}\.?$/.test(name);

/** Whether nobody has chosen the project's name yet. */
export const isUnnamed = ({ projectName, product }: ProjectSession): boolean =>
  isDate(projectName()) || projectName() === product().name;

/** What a book could be called: as the customer wanted before, or like the project, or after the days of its photos. */
export function suggestedTitle(session: ProjectSession): string {
  const { editor, photos, projectName, wish } = session;
  if (wish().title) return wish().title!;
  return isUnnamed(session) ? datesOf(photosFor(editor.project(), photos), dateLocale) : projectName();
}

/**
 * The name under which a project is stored: its title, or what a card says on its front, tells more than the day on which
 * it was begun. A card or a picture without words is called after its product.
 */
export function tellingName(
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
