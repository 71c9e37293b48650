import { addLines, codesOfLine, printUnchanged } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { materials, type OptionCode, productOptions } from '#web/api/options';
import type { CartItem } from '#web/api/records/cart';
import type { ProductInfo, ProjectContext } from '#web/document/context';
import type { PrintAlbum } from '#web/document/prints/formats';
import { changedOption, offeredOptions } from '#web/document/product-rules';
import { isSoldByPrint } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { chosenIn, lineOf } from './order-project';

/** The lines of the customer's cart, by album. Empty if the shop doesn't answer. */
export async function cartLines(shop: Pick<DataService, 'loadCart'>): Promise<ReadonlyMap<string, CartItem>> {
  const reply = await shop.loadCart();
  return new Map((reply.success ? reply.data.cartData.items : []).map((line) => [line.albumCode, line]));
}

/** The options of a line in the cart or in an order. */
export type OptionsInLine = Readonly<Record<OptionCode, string>>;

/** A stored project with the materials of its line, which the customer may have changed there. */
export const withOptionsOf = (line: OptionsInLine | undefined, project: Project, product: ProductInfo): Project =>
  materials.reduce((next, kind) => {
    const code = changedOption(offeredOptions(product, kind), project[kind], line?.[productOptions[kind].code]);
    return code ? { ...next, [kind]: code } : next;
  }, project);

/**
 * The context of a project with the number of copies in the cart, which isn't stored with the project. It replaces the
 * number with which the project was begun. Prints are counted in the project itself.
 */
export const withCopiesOf = (line: CartItem | undefined, context: ProjectContext): ProjectContext =>
  line && !isSoldByPrint(context.product.preview) ? { ...context, copies: line.quantity } : context;

/** A stored project as it is in the cart. */
export const asInCart = <Album extends PrintAlbum>(line: CartItem | undefined, album: Album): Album => ({
  ...album,
  project: withOptionsOf(line, album.project, album.context.product),
  context: withCopiesOf(line, album.context),
});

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
    codes.map((code) => lines.get(code)!),
  );
  for (const code of codes) lines.delete(code);
}
