import type { OpenRequest } from '#web/editors/shared/opening';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { copyName, save, saveAsCopy } from '#web/editors/shared/saving';
import { alternateProducts } from '#web/editors/shared/settings/change-product';
import { copyStored } from '#web/projects/copy-stored';
import { FormatDialog } from './format-dialog';

/**
 * Copies the open project as it is now, for the same product or another one that this editor opens; answers where the copy
 * opens.
 */
export async function copyProject(session: ProjectSession): Promise<OpenRequest | undefined> {
  let copy: OpenRequest | undefined;
  const make = async (productCode: string): Promise<boolean> => {
    copy = await copyFor(session, productCode);
    return !!copy;
  };
  const words = 'lite.editor_workspace.copy_';
  await session.dialog<boolean, FormatDialog>(FormatDialog, { keyboard: false }, (dialog) => {
    const own = session.product();
    dialog.making.set({ title: `${words}title`, text: `${words}text`, button: `${words}btn`, make });
    dialog.formats.set([own]);
    dialog.chosen.set(own.productCode);
    // Without an answer the project can still be copied as it is.
    void alternateProducts(session).then((others) =>
      dialog.formats.update(([first]) => [
        first!,
        ...others.flatMap(({ code, name, text }) =>
          code === own.productCode ? [] : { productCode: code, name: text || name },
        ),
      ]),
    );
  });
  return copy;
}

async function copyFor(session: ProjectSession, productCode: string): Promise<OpenRequest | undefined> {
  const { shop, toasts } = session;
  const projectName = copyName(session);
  const own = session.product().productCode;
  if (productCode === own) {
    const albumCode = await saveAsCopy(session, projectName);
    return albumCode ? { productCode, albumCode } : undefined;
  }
  // The shop makes another product of what it has.
  if (!(await save(session))) return undefined;
  const source = { albumCode: session.albumCode(), productCode: own };
  const copy = await copyStored(shop, source, { projectName, productCode });
  if (copy.problem === undefined) return { productCode, albumCode: copy.albumCode };
  toasts.error(copy.problem);
  return undefined;
}
