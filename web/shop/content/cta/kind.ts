import type { CmsCta } from '../pages/page';

export type CtaKind =
  'newsletter' | 'cart' | 'referral' | 'editor' | 'product' | 'upload' | 'program' | 'icon' | 'link';

/** Names of actions on the content server. Most others open an editor. */
const actions: Readonly<Record<string, CtaKind>> = {
  NEWSLETTER_SUBSCRIBE_FIELD: 'newsletter',
  ADD_TO_CART: 'cart',
  REFERRAL: 'referral',
  PRODUCT_SELECTOR: 'product',
};

/** Returns the product of a button, for which the server has several fields. */
export const productOf = ({ productCode, product, variableInfo, variableInfo2 }: CmsCta): string =>
  productCode || product?.product_code || variableInfo2 || variableInfo || '';

export const categoryOf = ({ categoryCode, product, variableInfo }: CmsCta): string =>
  categoryCode || product?.product_category || variableInfo || '';

/** Lets a button that would design another product design the one for which the page was opened. */
export function designing(cta: CmsCta, productCode: string | null): CmsCta {
  const isDesigner = ['editor', 'upload'].includes(ctaKind(cta) ?? '') && !!productOf(cta) && !cta.projectId;
  if (!productCode || !isDesigner || productOf(cta) === productCode) return cta;
  return { ...cta, productCode, preview: undefined, type: undefined, categoryCode: undefined };
}

/** Returns what a click on a button does, or `null` if it does nothing. Such buttons aren't shown. */
export function ctaKind(cta: CmsCta): CtaKind | null {
  const action = (typeof cta.action === 'string' ? cta.action : cta.action?.action)?.trim().toUpperCase();
  if (!action) return cta.icon?.link && !cta.text ? 'icon' : cta.link ? 'link' : null;
  if (action === 'PRODUCT_SELECTOR' && !categoryOf(cta)) return null;
  if (action === 'ADD_TO_CART' && !productOf(cta)) return null;
  if (action in actions) return actions[action]!;
  if (action.includes('UPLOAD')) return 'upload';
  if (action.includes('DOWNLOAD')) return 'program';
  return productOf(cta) ? 'editor' : null;
}
