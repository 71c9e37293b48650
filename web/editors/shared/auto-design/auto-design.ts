import { textSize } from '#web/canvas/texts/text-layout';
import { calendarTitle } from '#web/document/calendar/title';
import { photoUses } from '#web/document/changes';
import type { ProductInfo } from '#web/document/context';
import { calendarPlaces, designCalendar } from '#web/document/layout/automatic/calendars/calendar-pages';
import { calendarFor } from '#web/document/layout/automatic/calendars/months';
import { bookFor, type Wish } from '#web/document/layout/automatic/choosing/choose';
import { designBook, type BookDesign, frontOf } from '#web/document/layout/automatic/design-book';
import { hasTitle, titleLook } from '#web/document/pages/cover-title';
import { productKind } from '#web/document/product-traits';
import { type Project, SPINE_TEXT } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { CoverTitleDialog } from '../dialogs/cover-title';
import { canChangeNow, occupy } from '../occupy';
import { dressNewPages } from '../pages/page-commands';
import type { ProjectSession } from '../project-session';
import { saveFirst } from '../saving';
import { takeProduct } from '../settings/change-product';
import { DesignMemory } from './design-memory';
import { fillImageBySequence } from './fill-in-order';
import { ensureAnalysed, photosToDesign } from './look-at';
import { noteDesign, noteHandwork } from './wish';

/**
 * Whether the program can design the project. Books and calendars are laid out completely after a wizard. For cards and
 * wall pictures, the program fills the holders.
 */
export const canAutoDesign = ({ product }: ProjectSession): boolean =>
  ['BOOK', 'CALENDAR', 'INPAGE'].includes(productKind(product().preview));

/** Designs the project automatically, once the customer has agreed to lose the content of its pages. */
export async function autoDesignConfirm(session: ProjectSession): Promise<void> {
  const { editor, product, ask } = session;
  if (!(await canChangeNow(session))) return;
  editor.settle();
  if (productKind(product().preview) !== 'INPAGE' && isProjectNotEmpty(session)) {
    const answer = await ask({
      title: 'auto_design',
      text: 'autoDesign.message',
      buttons: [{ answer: 'again', text: 'autoDesign.design_button' }],
      size: 'sm',
    });
    if (!answer) return;
  }
  await autoDesign(session);
}

/** Whether the customer has put anything on the pages. A template's ornaments and texts don't count. */
export function isProjectNotEmpty({ editor }: ProjectSession): boolean {
  const project = editor.project();
  // New calendars already have their year as the title.
  const title = project.calendar && calendarTitle(project.calendar);
  return (
    photoUses(project).size > 0 ||
    project.pages.some(({ objects }) =>
      objects.some(
        (object) =>
          object.elementType === 'text' && object.name !== SPINE_TEXT && object.text !== title && isWritten(object),
      ),
    )
  );
}

interface OtherProduct {
  readonly otherProduct: ProductInfo;
}

/** Opens the wizard, then designs the book or calendar as one step. A card needs no wizard. */
export async function autoDesign(session: ProjectSession, step: object = {}): Promise<void> {
  const type = productKind(session.product().preview);
  if (type === 'INPAGE') return fillImageBySequence(session);
  const { DesignWizard } = await import('./design-wizard');
  const answer = await session.dialog<BookDesign | OtherProduct>(DesignWizard, { size: 'xl', scrollable: true });
  if (!answer) return;
  if ('otherProduct' in answer) {
    if (!(await takeProduct(session, answer.otherProduct))) return;
    // The customer took the shorter product to get a shorter book, so the program proposes its length.
    noteHandwork(session);
    session.wish.update((wish) => ({ ...wish, pageCount: undefined }));
    return autoDesign(session, step);
  }
  if (type === 'CALENDAR') await calendarDesign(session, step);
  else await callBookAutoDesign(session, answer, step);
}

/**
 * Fills each month with its photos. Photos that were left out stay in the project, where the customer can find them.
 */
export async function calendarDesign(session: ProjectSession, step: object = {}): Promise<void> {
  const { context, editor, kind, layouts, toasts, wish } = session;
  const photos = photosToDesign(session);
  const known = await occupy(session, 'designing', () => ensureAnalysed(session, photos));
  if (!known) return;
  const design = calendarFor(photos, known, calendarPlaces(editor.project(), context(), layouts()), wish());
  const designed = (project: Project) =>
    designCalendar(project, context(), layouts(), design, { random: Math.random, measure: textSize });
  editor.change('auto_design', designed, step);
  noteDesign(session, step);
  const empty = design.months.filter(({ length }) => !length).length;
  if (empty) toasts.info('autoDesign.pages_blank', { d: empty });
  if (design.leftOut.length) toasts.info('autoDesign.left_out', { d: design.leftOut.length });
  // Editors with steps show all pages in one of the steps.
  if (editor.project().pages.length > 1 && !kind.steps.length) session.view.mode.set('overview');
  await saveFirst(session);
}

/** Computes a book of all photos, based on the customer's choices. Returns nothing while the project is busy. */
export async function bookOf(session: ProjectSession, wish: Wish = {}): Promise<BookDesign | undefined> {
  const { editor, product } = session;
  const project = editor.project();
  const photos = photosToDesign(session);
  const known = await occupy(session, 'designing', () => ensureAnalysed(session, photos));
  return (
    known &&
    bookFor(photos, known, { product: product(), front: frontOf(project, product()) }, { ...session.wish(), ...wish })
      .design
  );
}

async function callBookAutoDesign(session: ProjectSession, design: BookDesign, step: object): Promise<void> {
  layOutBook(session, design, Math.random, step);
  // Pages that the customer has locked get no photos, so there may be too few others.
  const uses = photoUses(session.editor.project());
  const left = design.photos.filter(({ Image }) => !uses.has(Image)).length;
  if (left) session.toasts.info('autoDesign.left_out', { d: left });
  session.view.mode.set('overview');
  if (!hasTitle(session.editor.project())) await session.dialog(CoverTitleDialog);
  await saveFirst(session);
}

/**
 * Lays out the whole book, and puts the project's photos into the order of the design. Changes with the same `group`
 * are one step.
 */
export function layOutBook(
  session: ProjectSession,
  design: BookDesign,
  random: () => number,
  group: object = {},
): void {
  const { editor, context, layouts } = session;
  session.get(DesignMemory).titleLook = titleLook(editor.project());
  const designed = (project: Project): Project => ({
    ...designBook(project, context(), layouts(), design, { random, measure: textSize }),
    photos: inOrderOf(design, project),
  });
  const before = editor.project();
  editor.change('auto_design', designed, group);
  dressNewPages(session, before, group);
  noteDesign(session, group);
}

/** The photos of a project in the order of its design. Photos that were left out come last. */
export const inOrderOf = (
  { photos }: Pick<BookDesign, 'photos'>,
  project: Pick<Project, 'photos'>,
): readonly string[] => [...new Set([...photos.map(({ Image }) => Image), ...project.photos])];
