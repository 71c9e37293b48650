import type { OpenRequest } from '#web/editors/shared/opening';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { copyName, saveAsCopy } from '#web/editors/shared/saving';
import { alternateProducts, asProduct, orderableAmong } from '#web/editors/shared/settings/change-product';
import { FormatDialog } from './format-dialog';

/**
 * Copies the open project in its current state, for the same product or another one that this editor supports. Returns
 * the request that opens the copy.
 */
export async function copyProject(session: ProjectSession): Promise<OpenRequest | undefined> {
  let copy: OpenRequest | undefined;
  const own = session.product();
  const others = alternateProducts(session).then((found) => orderableAmong(session, found));
  const make = async (productCode: string): Promise<boolean> => {
    const other = productCode === own.productCode ? undefined : (await others).find(({ code }) => code === productCode);
    const albumCode = await saveAsCopy(session, copyName(session), other && (await asProduct(session, other.product)));
    if (albumCode) copy = { productCode, albumCode };
    return !!copy;
  };
  const words = 'lite.editor_workspace.copy_';
  await session.dialog<boolean, FormatDialog>(FormatDialog, { keyboard: false }, (dialog) => {
    dialog.making.set({ title: `${words}title`, text: `${words}text`, button: `${words}btn`, make });
    dialog.formats.set([own]);
    dialog.chosen.set(own.productCode);
    // Until the other products have loaded, the project can only be copied for its own product.
    void others.then((found) =>
      dialog.formats.update(([first]) => [
        first!,
        ...found.flatMap(({ code, name, text }) =>
          code === own.productCode ? [] : { productCode: code, name: text || name },
        ),
      ]),
    );
  });
  return copy;
}
