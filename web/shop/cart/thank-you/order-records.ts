interface Order {
  readonly orderNumber: string;
  readonly transactionTotal: number | string;
  readonly tax?: number | string;
  readonly shipping?: number | string;
  readonly currency: string;
  readonly coupon: string;
}

/** A sale as the affiliate network wants it: what the goods alone have cost. */
export function saleRecord({ orderNumber, transactionTotal, tax, shipping, currency, coupon }: Order) {
  const extra = Number(tax) ? Number(tax) + Number(shipping || 0) : 0;
  const amount = (Number(transactionTotal) - extra).toFixed(2);
  const parts = `${coupon ? 'S0002' : 'S0001'}:${amount}`;
  return { channel: 'aw', orderRef: orderNumber, amount, currency, voucher: coupon, parts };
}

/** What the offers are chosen by. The customer stays unknown: no name, no address, no session. */
export const offerRequest = (order: Order, [source, medium]: readonly [source: number, medium: number]) => ({
  trafficSourceNumber: source,
  trafficMediumNumber: medium,
  sessionId: crypto.randomUUID(),
  timestamp: Math.floor(Date.now() / 1000),
  orderId: order.orderNumber,
  orderValue: order.transactionTotal,
  orderCurrency: order.currency,
  usedCouponCode: '',
  /** Stands in the frame. */
  iframeContainerId: 'offers',
});

/** An order as the service that collects ratings looks for it in the page. */
export const ratingRequest = (order: Omit<Order, 'coupon'> & { readonly email: string }) => ({
  tsCheckoutOrderNr: order.orderNumber,
  tsCheckoutBuyerEmail: order.email,
  tsCheckoutOrderAmount: String(order.transactionTotal),
  tsCheckoutOrderCurrency: order.currency,
  tsCheckoutOrderPaymentType: 'Other',
});
