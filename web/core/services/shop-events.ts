/**
 * Turns sold items into the record of one shopping event, which pushProducts sends as the
 * ecommerce field. The event and the order decide its shape: added products go under their own key
 * beside the currency, an order wraps the products in its totals, and otherwise the products stand
 * alone.
 */
export type ShopEvent = 'add_to_cart' | 'remove_from_cart' | 'begin_checkout' | 'purchase';

export interface SoldItem {
  readonly code: string;
  readonly name: string;
  readonly category: string;
  readonly price: number | string;
  readonly quantity: number;
  readonly affiliation?: string;
}

export interface Order {
  readonly transactionId: string;
  readonly transactionTotal: number | string;
  readonly tax: number | string;
  readonly shipping: number | string;
}

/** Builds the record of an event as the shops' tag manager containers expect it, including empty fields. */
export function shopEvent(
  event: ShopEvent,
  items: readonly SoldItem[],
  { currency, oemCode }: { currency: string; oemCode: string },
  order?: Order,
): object {
  const isAdded = event === 'add_to_cart';
  const products = items.map(({ code, name, category, price, quantity, affiliation = '' }) => ({
    item_id: code,
    item_name: name,
    affiliation,
    coupon: '',
    currency,
    ...(isAdded ? { discount: 0, index: 0 } : { discount: '', index: '' }),
    item_brand: oemCode,
    item_category: category,
    item_category2: '',
    item_category3: '',
    item_category4: '',
    item_category5: '',
    item_list_id: '',
    item_list_name: order ? ' ' : '',
    item_variant: '',
    location_id: '',
    price,
    quantity,
  }));
  // Comes before the check for an order, so an order given with add_to_cart changes nothing but
  // item_list_name.
  if (isAdded) return { add: { products }, currencyCode: currency };
  if (!order) return { items: products };
  // Totals become strings, 12.5 to "12.5", while the price of a product keeps the type it came
  // with.
  const [value, tax, shipping] = [order.transactionTotal, order.tax, order.shipping].map(String);
  return {
    transaction_id: order.transactionId,
    affiliation: '',
    value,
    tax,
    shipping,
    currency,
    coupon: '',
    items: products,
  };
}
