import type { ProductDetail } from '#web/api/records/product';

/**
 * What the create button of a product does: opens an editor, puts the product into the cart, or sends the customer to
 * the program with which it can be designed. `none` when it can't be ordered.
 */
export type CreateAction = 'editor' | 'cart' | 'program' | 'none';

type Asked = Pick<ProductDetail, 'status' | 'isRenderable' | 'availableClients'>;

export function createAction(
  { status, isRenderable, availableClients }: Asked,
  isDesktopProgram: boolean,
): CreateAction {
  if (status !== 'Yes') return 'none';
  if (isRenderable === 'No') return 'cart';
  const { Online, Offline } = availableClients ?? {};
  if (isDesktopProgram ? Offline : Online) return 'editor';
  return !isDesktopProgram && Offline ? 'program' : 'none';
}
