import type { ProductDetail } from '#web/api/records/product';

/**
 * What the create button of a product does: opens an editor, puts the product into the cart, or sends the customer to
 * the program with which it can be designed. `none` when it can't be ordered.
 */
export type CreateAction = 'editor' | 'cart' | 'program' | 'none';

/** Where the customer is: in the desktop program, or in a browser or an app on a large or a small screen. */
export type Place = 'program' | 'browser' | 'phone';

type Asked = Pick<ProductDetail, 'status' | 'isRenderable' | 'availableClients'>;

export function createAction({ status, isRenderable, availableClients }: Asked, place: Place): CreateAction {
  if (status !== 'Yes') return 'none';
  if (isRenderable === 'No') return 'cart';
  const { Online, Offline, iOS, Android } = availableClients ?? {};
  if (place === 'program' ? Offline : Online) return 'editor';
  if (place === 'phone') return iOS || Android ? 'editor' : 'none';
  return place === 'browser' && Offline ? 'program' : 'none';
}
