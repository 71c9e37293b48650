/*
 * Builds cart lines for tests by passing raw objects through the readers of the API records.
 * Overrides are spread after the defaults and win, but only at the top level: a given
 * `productDetail` replaces the default one entirely.
 */
import { cartItem } from '#web/api/records/cart';
import { productPriceInfo } from '#web/api/records/price';
import { productInformation } from '#web/api/records/product';
import type { CartLine } from './cart-line';

/**
 * Merged into each entry of `zones`, so a test can change one price or rate. An empty `zones`
 * leaves the line without shipping conditions.
 */
const zone = {
  countryCode: 'DE',
  shippingType: 'MAIL',
  productVat: '19',
  shippingVat: '19',
  handlingVat: '19',
  firstPrice: '4.90',
  additionalPrice: '1.00',
  handlingFee: '0',
  additionalHandlingFee: '0',
};

/**
 * Creates a line with a book of 24 pages for 29.90, from the shop's answers. Extra pages cost 0.60 each, and shipping
 * costs 4.90.
 */
export const lineOf = (
  item: object = {},
  prices: object = {},
  zones: readonly object[] = [{}],
  preview = 'PHOTOBOOK',
): CartLine => ({
  item: cartItem.read({ productCode: 'PB', quantity: 1, pageCount: 24, totalPrints: 1, ...item }),
  product: productInformation.read({ preview }),
  prices: productPriceInfo.read({
    defaultProductQuantities: [{ quantity: 1, price: '29.90', pricePerPage: '0.60' }],
    productDetail: { minPage: 24 },
    shippingGroup: 'BOOK',
    productZone: zones.map((each) => ({ ...zone, ...each })),
    ...prices,
  }),
});

/**
 * Rows with the same `paperCode` are price steps of one paper, not separate choices.
 */
export const paperRow = (quantity: number, paperPrice: string, additionalPrice = '0', paperCode = 'SILK') => ({
  ...{ paperCode, paperPrice, additionalPrice, quantity },
  isDefault: 'Yes',
});
