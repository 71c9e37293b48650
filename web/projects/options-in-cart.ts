import { addLines, codesOfLine, printUnchanged } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { materials, productOptions } from '#web/api/options';
import type { CartItem } from '#web/api/records/cart';
import type { PrintAlbum } from '#web/document/prints/formats';
import type { Project } from '#web/document/project';
import { chosenIn, lineOf } from './order-project';

/** Whether other materials are chosen, which the shop's cart keeps apart from the stored project. */
export const hasOtherOptions = (project: Project, former?: Project): boolean =>
  optionsOf(project) !== optionsOf(former);

const optionsOf = (project: Partial<Project> = {}): string =>
  JSON.stringify([materials.map((kind) => project[kind]), project.packageIds]);

/**
 * Gives saved albums that are already in the cart the materials that were chosen in the editor. Returns whether the
 * shop has them all.
 */
export async function takeOptionsIntoCart(shop: DataService, albums: readonly PrintAlbum[]): Promise<boolean> {
  const cart = await shop.loadCart();
  let isDone = cart.success;
  for (const item of cart.success ? cart.data.cartData.items : []) {
    const album = albums.find(({ context }) => context.albumCode === item.albumCode);
    if (!album) continue;
    const chosen = chosenIn(album);
    if (materials.every((kind) => chosen[productOptions[kind].code] === item[productOptions[kind].code])) continue;
    const reply = await shop.updateProductItems({ ...codesOfLine({ ...item, ...chosen }), cartId: item.id });
    isDone &&= reply.success;
  }
  return isDone;
}

/** Returns albums to the cart that were deleted with their `lines` and have been saved again since. */
export async function returnToCart(
  shop: DataService,
  albums: readonly PrintAlbum[],
  lines: Map<string, CartItem>,
): Promise<void> {
  const returned = albums.filter(({ context }) => lines.has(context.albumCode));
  if (!returned.length || !(await addLines(shop, returned.map(lineOf))).success) return;
  const codes = returned.map(({ context }) => context.albumCode);
  await printUnchanged(
    shop,
    codes.filter((code) => lines.get(code)?.isOptimize === 'No'),
  );
  for (const code of codes) lines.delete(code);
}
