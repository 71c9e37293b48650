import { textSize } from '#web/canvas/texts/text-layout';
import { calendarTitle } from '#web/document/calendar/title';
import { designCalendar } from '#web/document/layout/automatic/calendar-pages';
import { designBook, type BookDesign } from '#web/document/layout/automatic/design-book';
import { getEditorType } from '#web/document/product-rules';
import type { PhotoRecord } from '#web/document/photo-record';
import { hasTitle, titleLook } from '#web/document/pages/cover-title';
import { photoUses } from '#web/document/changes';
import { isPrinted } from '#web/document/texts/is-printed';
import { type Project, SPINE_TEXT } from '#web/document/project';
import { judgePhotos } from '#web/photos/pictures/quality';
import { ProjectNameDialog } from '../dialogs/project-name';
import { growing } from '../pages/page-commands';
import { save } from '../saving';
import { isFree, occupy } from '../occupy';
import type { ProjectSession } from '../project-session';
import { fillImageBySequence } from './fill-in-order';
import { beginWizard } from './wizard-state';

/**
 * Books are laid out whole by a wizard, and calendars at once; the holders of cards and wall pictures are filled in the
 * photos' order.
 */
export const canAutoDesign = ({ product }: ProjectSession): boolean =>
  ['BOOK', 'CALENDAR', 'INPAGE'].includes(getEditorType(product().preview));

/** Lays the project out by itself, after the customer has agreed to lose what is on its pages. */
export async function autoDesignConfirm(session: ProjectSession): Promise<void> {
  const { editor, product, ask } = session;
  if (!(await isFree(session))) return;
  editor.settle();
  if (getEditorType(product().preview) === 'INPAGE') return fillImageBySequence(session);
  if (isProjectNotEmpty(session)) {
    const answer = await ask({
      title: 'autoDesign.title',
      text: 'autoDesign.message',
      buttons: [{ answer: 'again', text: 'autoDesign.ok_cta' }],
      size: 'sm',
    });
    if (!answer) return;
  }
  await autoDesign(session);
}

/** Whether the customer has put anything on the pages. Ornaments of a template are no work of theirs. */
export function isProjectNotEmpty({ editor }: ProjectSession): boolean {
  const project = editor.project();
  // A calendar comes with its year.
  const title = project.calendar && calendarTitle(project.calendar);
  return (
    photoUses(project).size > 0 ||
    project.pages.some(({ objects }) =>
      objects.some(
        (object) =>
          object.elementType === 'text' && object.name !== SPINE_TEXT && object.text !== title && isPrinted(object),
      ),
    )
  );
}

/** The wizard, and then the book as one step. A calendar has as many pages as months, so that nothing is to be asked. */
export async function autoDesign(session: ProjectSession): Promise<void> {
  if (getEditorType(session.product().preview) === 'CALENDAR') return calendarDesign(session);
  const { AutodesignComponent } = await import('./autodesign');
  const design = await session.dialog<BookDesign>(AutodesignComponent, { size: 'xl', scrollable: true });
  if (design) await callBookAutoDesign(session, design);
}

/** With the photos that the customer has chosen, or all but those that came out badly. */
export async function calendarDesign(
  session: ProjectSession,
  chosen?: readonly PhotoRecord[],
  random: () => number = Math.random,
): Promise<void> {
  const { editor, context, layouts } = session;
  const photos = chosen ?? (await goodPhotos(session));
  if (!photos) return;
  editor.change('auto_design', (project) =>
    designCalendar(project, context(), layouts(), photos, { random, measure: textSize }),
  );
  if (editor.project().pages.length > 1) session.view.set('overview');
  if (!session.isUploading()) await save(session);
}

/** Those that were left out stay in the project, where the customer finds them. Nothing while another design is on its way. */
async function goodPhotos(session: ProjectSession): Promise<readonly PhotoRecord[] | undefined> {
  const { editor, photos, pictures, toasts } = session;
  const wizard = await occupy(session, 'designing', async () => {
    const begun = beginWizard(session);
    await begun.compare((series) => judgePhotos(pictures, series));
    return begun;
  });
  if (!wizard) return undefined;
  const spoilt = new Set(wizard.spoilt().map(({ Image }) => Image));
  if (spoilt.size) toasts.info('autoDesign.left_out', { d: spoilt.size });
  return editor.project().photos.flatMap((image) => (spoilt.has(image) ? [] : (photos.photo(image) ?? [])));
}

export async function callBookAutoDesign(
  session: ProjectSession,
  design: BookDesign,
  random: () => number = Math.random,
): Promise<void> {
  layOutBook(session, design, random);
  session.view.set('overview');
  if (!hasTitle(session.editor.project())) await session.dialog(ProjectNameDialog);
  if (!session.isUploading()) await save(session);
}

/** The book laid out whole, with the photos in the order that they have there. Changes with the same `group` are one step. */
export function layOutBook(session: ProjectSession, design: BookDesign, random: () => number, group?: object): void {
  const { editor, context, layouts } = session;
  session.titleLook = titleLook(editor.project());
  const designed = (project: Project): Project => ({
    ...designBook(project, context(), layouts(), design, { random, measure: textSize }),
    photos: inOrderOf(design, project),
  });
  growing(session, (step) => editor.change('auto_design', designed, step), group);
}

/** The photos of a project in the order of its design. Those that were left out stay, behind the others. */
export const inOrderOf = (
  { photos }: Pick<BookDesign, 'photos'>,
  project: Pick<Project, 'photos'>,
): readonly string[] => [...new Set([...photos.map(({ Image }) => Image), ...project.photos])];
