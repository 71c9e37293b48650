import { codesOfLine } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { materials, productOptions } from '#web/api/options';
import type { PrintAlbum } from '#web/document/prints/formats';
import type { Project } from '#web/document/project';
import { chosenIn } from './order-project';

/** Whether other materials are chosen, which the shop's cart keeps apart from the stored project. */
export const hasOtherOptions = (project: Project, former?: Project): boolean =>
  optionsOf(project) !== optionsOf(former);

const optionsOf = (project: Partial<Project> = {}): string =>
  JSON.stringify([materials.map((kind) => project[kind]), project.packageIds]);

/** Gives saved albums that are already in the cart the materials that were chosen in the editor. */
export async function takeOptionsIntoCart(shop: DataService, albums: readonly PrintAlbum[]): Promise<void> {
  const cart = await shop.loadCart();
  for (const item of cart.success ? cart.data.cartData.items : []) {
    const album = albums.find(({ context }) => context.albumCode === item.albumCode);
    if (!album) continue;
    const chosen = chosenIn(album);
    if (materials.every((kind) => chosen[productOptions[kind].code] === item[productOptions[kind].code])) continue;
    await shop.updateProductItems({ ...codesOfLine({ ...item, ...chosen }), cartId: item.id });
  }
}
