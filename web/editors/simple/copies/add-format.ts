import type { Command } from '#web/editors/shared/commands/command';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { hasPhotoPrints } from '../pages/print-pages';
import { Workspace } from '../workspace/workspace';
import { type Format, FormatDialog } from './format-dialog';

const otherFormats = ({ get, product }: ProjectSession): readonly Format[] =>
  get(Workspace)
    .printFormats.value()
    .filter(({ productCode }) => productCode !== product().productCode);

/** Photo prints in one more format: the same photos, as a project of their own beside this one. */
export const addFormat: Command = {
  id: 'add-format',
  text: 'lite.editor_workspace.add_format',
  icon: 'photo-plus',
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

async function openFormat({ doors, editor, photos, projectName }: ProjectSession, productCode: string) {
  const stored = editor.project().photos.filter((image) => photos.photo(image)?.upload === 'done');
  const request = { productCode, photos: stored, projectName: projectName(), editor: 'LITE' };
  return (await doors?.openEditor(request)) === 'opened';
}
