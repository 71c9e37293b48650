import { productKind } from '#web/document/product-traits';
import { autoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { TwoWaysDialog, type Ways } from '#web/editors/shared/dialogs/two-ways';
import { beginWithGiven } from '#web/editors/shared/photos/after-arrival';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { pictureEndings } from '#web/photos/intake/photo-files';

/** Asks where the photos come from when a project opens without any. */
export async function offerPhotos(session: ProjectSession): Promise<void> {
  const { editor, product, user } = session;
  if (isProjectNotEmpty(session)) return;
  if (editor.project().photos.length) return session.saves.isNew ? beginWithGiven(session) : offerDesign(session);
  const isGuest = user.user()?.userType === 'Guest';
  const hasLibrary = !(isGuest && productKind(product().preview) === 'INPAGE');
  const answer = await ask(session, {
    title: 'resources.upload_title',
    ways: [
      { answer: 'files', icon: 'upload', title: 'resources.upload_btn', text: 'resources.upload_desc' },
      ...(hasLibrary
        ? [
            {
              answer: 'library',
              icon: 'photo',
              title: 'resources.myphotos_btn',
              text: 'resources.myphotos_desc',
            } as const,
          ]
        : []),
    ],
  });
  if (answer === 'library') await session.get(ProjectLibrary).pick();
  if (answer === 'files') await session.get(PhotoIntake).take(await chooseFiles());
}

/** Codes of the albums for which a design was already offered. */
const offered = new Set<string>();

/**
 * Offers once per project to design a book or calendar that has photos but empty pages, by hand or automatically.
 * Templates and the title are dealt with on the page and in the check before ordering.
 */
export async function offerDesign(session: ProjectSession): Promise<void> {
  const { editor, product } = session;
  if (!['BOOK', 'CALENDAR'].includes(productKind(product().preview)) || offered.has(session.albumCode())) return;
  if (!editor.project().photos.length || isProjectNotEmpty(session)) return;
  offered.add(session.albumCode());
  const answer = await ask(session, {
    title: 'autoDesign.popup_title',
    ways: [
      { answer: 'by-hand', icon: 'hand-click', title: 'manual_design', text: 'autoDesign.manual_desc' },
      { answer: 'by-itself', icon: 'wand', title: 'auto_design', text: 'autoDesign.auto_desc' },
    ],
  });
  if (answer === 'by-itself') await autoDesign(session);
  const designs = session.get(DesignStore);
  if (product().beginsWithDesigns && !designs.themeId() && (await designs.suitableDesignsOf(''))?.length)
    session.panels.show('designs');
}

const ask = <Answer extends string>(session: ProjectSession, choice: Ways<Answer>): Promise<Answer | undefined> =>
  session.dialog(TwoWaysDialog, {}, (dialog) => dialog.choice.set(choice));

/** Opens the system's file dialog. Returns an empty list if the customer cancels. */
function chooseFiles(): Promise<readonly File[]> {
  const chooser = Object.assign(document.createElement('input'), {
    type: 'file',
    multiple: true,
    accept: pictureEndings,
  });
  return new Promise((resolve) => {
    chooser.onchange = () => resolve([...(chooser.files ?? [])]);
    chooser.oncancel = () => resolve([]);
    chooser.click();
  });
}
