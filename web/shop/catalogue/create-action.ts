import type { ProductDetail } from '#web/api/records/product';

/**
 * What the create button of a product does: opens an `editor`, adds the product to the `cart`, or leads to the desktop
 * `program`. The other actions have no button: the product can only be designed on the `website`, a `phone` or a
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
  // If the shop doesn't name any clients, the available editors decide later.
  if (!availableClients) return 'editor';
  const { Online, Offline, iOS, Android } = availableClients;
  const onPhones = iOS || Android;
  if (place === 'program' ? Offline : Online || (place === 'phone' && onPhones)) return 'editor';
  if (Online) return 'website';
  if (Offline) return place === 'phone' ? 'computer' : 'program';
  return onPhones ? 'phone' : 'none';
}
