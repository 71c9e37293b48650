interface Order {
  readonly orderNumber: string;
  readonly transactionTotal: number | string;
  readonly tax?: number | string;
  readonly shipping?: number | string;
  readonly currency: string;
  readonly coupon: string;
}

/** Converts an order for the affiliate network, which only counts the price of the goods. */
export function saleRecord({ orderNumber, transactionTotal, tax, shipping, currency, coupon }: Order) {
  const extra = Number(tax) ? Number(tax) + Number(shipping || 0) : 0;
  const amount = (Number(transactionTotal) - extra).toFixed(2);
  const parts = `${coupon ? 'S0002' : 'S0001'}:${amount}`;
  return { channel: 'aw', orderRef: orderNumber, amount, currency, voucher: coupon, parts };
}

/**
 * The data by which the offers are selected. It contains no name, address or session, so that the customer stays
 * anonymous.
 */
export const offerRequest = (order: Order, [source, medium]: readonly [source: number, medium: number]) => ({
  trafficSourceNumber: source,
  trafficMediumNumber: medium,
  sessionId: crypto.randomUUID(),
  timestamp: Math.floor(Date.now() / 1000),
  orderId: order.orderNumber,
  orderValue: order.transactionTotal,
  orderCurrency: order.currency,
  usedCouponCode: '',
  /** Id of an element within the service's frame. */
  iframeContainerId: 'offers',
});

/** Converts an order to the elements that the rating service looks for in the page. */
export const ratingRequest = (order: Omit<Order, 'coupon'> & { readonly email: string }) => ({
  tsCheckoutOrderNr: order.orderNumber,
  tsCheckoutBuyerEmail: order.email,
  tsCheckoutOrderAmount: String(order.transactionTotal),
  tsCheckoutOrderCurrency: order.currency,
  tsCheckoutOrderPaymentType: 'Other',
});
