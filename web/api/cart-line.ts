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
 * Turns off photo optimisation for projects that were just added to the cart, because the shop turns it on for each new
 * line. If a project is in the cart several times, only its newest line changes.
 */
export async function printUnchanged(
  shop: Pick<DataService, 'loadCart' | 'updateCartItems'>,
  albumCodes: readonly string[],
): Promise<void> {
  const cart = albumCodes.length ? await shop.loadCart() : undefined;
  const items = cart?.success ? cart.data.cartData.items.toSorted((one, other) => other.id - one.id) : [];
  for (const code of albumCodes) {
    const item = items.find(({ albumCode }) => albumCode === code);
    if (item) await shop.updateCartItems({ ...codesOfLine(item), cartId: item.id, isOptimize: 'No' });
  }
}
