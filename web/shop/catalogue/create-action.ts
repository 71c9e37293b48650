import type { ProductDetail } from '#web/api/records/product';

/**
 * What the create button of a product does: opens an editor, puts the product into the cart, or sends the customer to
 * the program with which it can be designed. The others have no button: it is designed on the `website`, a `phone` or a
 * `computer`, or can't be ordered (`none`).
 */
export type CreateAction = 'editor' | 'cart' | 'program' | 'website' | 'phone' | 'computer' | 'none';

export const isBegunHere = (action: CreateAction): boolean => ['editor', 'cart', 'program'].includes(action);

/** Where the customer is: in the desktop program, or in a browser or an app on a large or a small screen. */
export type CustomerPlace = 'program' | 'browser' | 'phone';

type Asked = Pick<ProductDetail, 'status' | 'isRenderable' | 'availableClients'>;

export function createAction({ status, isRenderable, availableClients }: Asked, place: CustomerPlace): CreateAction {
  if (status !== 'Yes') return 'none';
  if (isRenderable === 'No') return 'cart';
  // Where the shop says nothing of it, the editors know.
  if (!availableClients) return 'editor';
  const { Online, Offline, iOS, Android } = availableClients;
  const onPhones = iOS || Android;
  if (place === 'program' ? Offline : Online || (place === 'phone' && onPhones)) return 'editor';
  if (Online) return 'website';
  if (Offline) return place === 'phone' ? 'computer' : 'program';
  return onPhones ? 'phone' : 'none';
}
