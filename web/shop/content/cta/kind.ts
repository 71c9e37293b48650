import type { CmsCta } from '../pages/page';

export type CtaKind = 'newsletter' | 'cart' | 'referral' | 'editor' | 'product' | 'upload' | 'icon' | 'link';

/** Names of the content server; every other action opens an editor. */
const actions: Readonly<Record<string, CtaKind>> = {
  NEWSLETTER_SUBSCRIBE_FIELD: 'newsletter',
  ADD_TO_CART: 'cart',
  REFERRAL: 'referral',
  PRODUCT_SELECTOR: 'product',
};

/** What a press on a button does, or null when it would do nothing: such a button isn't shown. */
export function ctaKind(cta: CmsCta): CtaKind | null {
  const action = (typeof cta.action === 'string' ? cta.action : cta.action?.action)?.trim().toUpperCase();
  if (!action) return cta.icon?.link && !cta.text ? 'icon' : cta.link ? 'link' : null;
  if (action === 'PRODUCT_SELECTOR' && !cta.categoryCode) return null;
  if (action in actions) return actions[action]!;
  if (action.includes('UPLOAD')) return 'upload';
  // This is the program that others would download.
  if (action.includes('DOWNLOAD')) return cta.link ? 'link' : null;
  return cta.productCode ? 'editor' : null;
}
