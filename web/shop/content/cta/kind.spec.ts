/*
 * Feeds buttons as the content server may describe them to `ctaKind` and compares the kind, where
 * null means that a click does nothing.
 */
import { expect, it } from 'vitest';
import { ctaKind } from './kind';

// An action may be text or an object with the text inside. A product alone isn't enough for the
// selector, which needs a category: `PB` as `productCode` gives null.
it.each([
  [{ action: { action: 'ADD_TO_CART' }, variableInfo: 'GB' }, 'cart'],
  [{ action: 'ADD_TO_CART' }, null],
  [{ action: 'CREATE_NOW', product: { product_code: 'PB' } }, 'editor'],
  [{ action: 'CREATE_NOW', productCode: 'PB' }, 'editor'],
  [{ action: 'CREATE_NOW' }, null],
  [{ action: 'REFERRAL' }, 'referral'],
  [{ action: 'PRODUCT_SELECTOR', categoryCode: 'PHOTOBOOK' }, 'product'],
  [{ action: 'PRODUCT_SELECTOR', variableInfo: 'PHOTOBOOK', variableInfo2: 'PB' }, 'product'],
  [{ action: 'PRODUCT_SELECTOR', productCode: 'PB' }, null],
  [{ action: 'UPLOAD_PHOTOS' }, 'upload'],
  [{ action: 'DOWNLOAD_APP' }, 'program'],
  [{ link: '/app/x', text: 'Go' }, 'link'],
  [{ icon: { link: '/app/x' } }, 'icon'],
  [{ text: 'Nowhere' }, null],
])('finds the action of a button with %j: %s', (cta, kind) => expect(ctaKind(cta)).toBe(kind));
