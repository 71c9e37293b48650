import { CmsCta } from '../pages/page';

export type CtaKind = 'newsletter' | 'cart' | 'referral' | 'editor' | 'icon' | 'link';

/** Names of the content server; every other action opens an editor. */
const actions: Readonly<Record<string, CtaKind | null>> = {
  NEWSLETTER_SUBSCRIBE_FIELD: 'newsletter',
  ADD_TO_CART: 'cart',
  REFERRAL: 'referral',
  // These open windows that the program doesn't have.
  PRODUCT_SELECTOR: null,
};

/** What a press on a button does, or null when it would do nothing: such a button isn't shown. */
export function ctaKind(cta: CmsCta): CtaKind | null {
  const action = (typeof cta.action === 'string' ? cta.action : cta.action?.action)?.trim().toUpperCase();
  if (!action) return cta.icon?.link && !cta.text ? 'icon' : cta.link ? 'link' : null;
  if (action in actions) return actions[action]!;
  // Uploads start in My Photos, and this is the program that others would download.
  if (/UPLOAD|DOWNLOAD/.test(action)) return cta.link ? 'link' : null;
  return cta.productCode ? 'editor' : null;
}
