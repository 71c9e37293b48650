import type { DataService } from './data-service';
import { byOption } from './options';
import type { CartItem, EditorCartItem } from './records/cart';
import type { ReorderCartItem } from './records/orders';
import { type Reply, evenIfLost } from './reply';

/** Adds lines to the cart, but not twice: they count as added if the cart has grown although the answer got lost. */
export async function addLines(
  shop: Pick<DataService, 'addToCart' | 'getCartCount'>,
  items: readonly (EditorCartItem | ReorderCartItem)[],
): Promise<Reply> {
  const before = await shop.getCartCount();
  return evenIfLost(await shop.addToCart({ cartData: { items } }), async () => {
    const after = before.success && (await shop.getCartCount());
    return after && after.success && after.data.items >= before.data.items + items.length;
  });
}

/** A line for `addLines`. Defaults to one copy with the product's default options. The shop looks up the prices. */
export const cartLineOf = (
  line: Pick<EditorCartItem, 'productCode' | 'albumCode'> & Partial<EditorCartItem>,
): EditorCartItem => ({
  quantity: 1,
  projectPrice: 0,
  total: 0,
  ...byOption('code', () => ''),
  ...byOption('cartPrice', () => 0),
  caseCode: '',
  casePrice: 0,
  totalImages: 0,
  totalPrints: 0,
  ...line,
});

/** The product and the options of a line, which a request repeats when it changes the line. */
export const codesOfLine = (item: CartItem) => ({
  productCode: item.productCode,
  ...byOption('changed', (_, code) => item[code]),
  caseCode: item.caseCode,
});

/**
 * Turns off photo optimisation for lines that were just added to the cart, because the shop turns it on for each new
 * line. Needs all added lines in their order, because a project may be in the cart several times.
 */
export async function printUnchanged(
  shop: Pick<DataService, 'loadCart' | 'updateCartItems'>,
  added: readonly Pick<CartItem, 'albumCode' | 'isOptimize'>[],
): Promise<void> {
  const cart = added.some(({ isOptimize }) => isOptimize === 'No') ? await shop.loadCart() : undefined;
  let items = cart?.success ? cart.data.cartData.items.toSorted((one, other) => other.id - one.id) : [];
  for (const { albumCode, isOptimize } of added.toReversed()) {
    const item = items.find((each) => each.albumCode === albumCode);
    items = items.filter((each) => each !== item);
    if (item && isOptimize === 'No')
      await shop.updateCartItems({ ...codesOfLine(item), cartId: item.id, isOptimize: 'No' });
  }
}
