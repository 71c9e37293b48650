/*
 * Offers a command that opens the photos of a print project in a second format. The command fills
 * the shared format dialog and hands it a function to call with the chosen product code. That
 * function settles which photos to use, saves the open project if needed and then asks for the new
 * editor. Its answer decides whether the dialog closes.
 */
import type { Command } from '#web/editors/shared/commands/command';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { save } from '#web/editors/shared/saving';
import { Workspace } from '../workspace/workspace';
import { type Format, FormatDialog } from './format-dialog';

const otherFormats = ({ get, product }: ProjectSession): readonly Format[] =>
  get(Workspace)
    .printFormats.value()
    .filter(({ productCode }) => productCode !== product().productCode);

/** Orders the same photos as prints in another format, as a separate project. */
export const addFormat: Command = {
  id: 'add-format',
  text: 'lite.editor_workspace.add_format',
  icon: 'photo-plus',
  // Requiring at least one other format is what lets `run` preselect the first entry without a
  // test.
  applies: (session) => !!session.doors && hasPhotoPrints(session) && otherFormats(session).length > 0,
  run: (session) => {
    if (session.isUploading()) return session.toasts.info('toaster.toastr_upload_in_progress');
    session.editor.settle();
    const words = 'lite.editor_workspace.add_format';
    const make = (productCode: string): Promise<boolean> => openFormat(session, productCode);
    return session.dialog<boolean, FormatDialog>(FormatDialog, {}, (dialog) => {
      const others = otherFormats(session);
      dialog.making.set({ title: words, text: `${words}_text`, button: `${words}_btn`, make });
      dialog.formats.set(others);
      dialog.chosen.set(others[0]!.productCode);
    });
  },
};

/**
 * Returning false keeps the format dialog open, so after a cancelled question or a failed save the
 * customer can choose again.
 */
async function openFormat(session: ProjectSession, productCode: string): Promise<boolean> {
  const photos = await reused(session);
  // Saves first, because the editor of the new format may replace this one.
  if (!photos || (session.unsaved() && !(await save(session)))) return false;
  const request = { productCode, photos, projectName: session.projectName() };
  return (await session.doors?.openEditor(request)) === 'opened';
}

/** Asks which of the project's photos to use: all or a selection. Returns undefined if the customer cancels. */
async function reused(session: ProjectSession): Promise<readonly string[] | undefined> {
  const { editor, photos } = session;
  // Only finished uploads count: with 10 photos of which 8 are done, the question speaks of 8.
  const stored = editor.project().photos.filter((image) => photos.photo(image)?.upload === 'done');
  // An empty list is still truthy, so the caller goes on and opens the format without photos
  // instead of treating this as a cancel.
  if (!stored.length) return stored;
  const answer = await session.ask({
    title: 'web.myphotos_createnow_photocount',
    values: { d: stored.length },
    buttons: [
      { answer: 'choose', text: 'web.myphotos_selected_max_photo_count_cancel_cta_text' },
      { answer: 'all', text: 'web.next' },
    ],
    size: 'sm',
  });
  // A dismissed question passes its empty answer on, while "all" yields every stored photo.
  if (answer !== 'choose') return answer && stored;
  return (await session.get(ProjectLibrary).choose())?.map(({ Image }) => Image);
}
