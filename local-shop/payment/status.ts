import type { Area, Shop, User } from '../area';
import { Refusal } from '../fields';
import { availableCredit, orderCount } from '../orders/credit';
import { ordersOf, settle } from '../orders/settle';
import type { Order } from '../orders/tables';
import { sum } from '../prices/money';
import { confirmDue, paymentOf } from './ledger';

export const paymentStatus: Area = {
  /**
   * Records how the customer pays. An order only counts as paid if the provider confirms it, whatever the page says.
   */
  'cart/paymentstatus': {
    token: 'user',
    handle({ data, user }, shop) {
      const status = data.word('paymentStatus', ['paid', 'postpayment', 'Unpaid']);
      const method = data.text('paymentMethod', '');
      confirmDue(shop);
      const orders = ordersOf(shop, data.filled('orderCode'));
      if (!orders.length || orders.some((order) => String(order.userId) !== user.id))
        throw new Refusal('goneFromAccount');
      const unpaid = orders.filter((order) => order.status !== 'paid');
      if (unpaid.some(({ stage }) => stage === 'CANCELLED')) throw new Refusal('orderChanged');
      // Accepts a status that is sent again because the reply got lost.
      if (!unpaid.length || (status !== 'paid' && unpaid.every((order) => order.status === status))) return {};

      if (status === 'paid') confirmPaid(shop, unpaid, data.text('transID', ''));
      else
        for (const order of unpaid) {
          checkLater(shop, user, order, status, method);
          settle(shop, order, status, method, '');
        }
      return {};
    },
  },
};

/**
 * Marks orders as paid. Orders that cost nothing need no payment. All others need a payment that the provider has taken
 * and that doesn't belong to another order.
 */
function confirmPaid(shop: Shop, orders: readonly Order[], transactionId: string): void {
  const toPay = sum(orders.map((order) => order.toPay));
  const payment = paymentOf(shop, transactionId);
  const isTaken =
    payment?.state === 'authorised' &&
    !payment.reference &&
    payment.amount === toPay &&
    orders.every(({ currency }) => currency === payment.currency.toUpperCase());
  if (toPay > 0 && !isTaken) throw new Refusal('paymentMissing');
  if (payment && isTaken) {
    const reference = orders.map((order) => order.id).join(',');
    shop.database.run('update payments set reference = ? where id = ?', reference, payment.id);
  }
  for (const order of orders) settle(shop, order, 'paid', payment?.method ?? 'None', payment?.id ?? '');
}

/**
 * Refuses to let a customer pay later, unless the payment is at pickup, before printing, or by invoice within the
 * credit limit. On the first order, an invoice requires the same address for shipping and billing.
 */
function checkLater(shop: Shop, user: User, order: Order, status: 'postpayment' | 'Unpaid', method: string): void {
  const isAllowed = {
    Shop: status === 'Unpaid' && order.pickupShop !== '',
    Prepayment: status === 'postpayment' && order.pickupShop === '',
    Invoice:
      status === 'postpayment' &&
      order.pickupShop === '' &&
      user.kind === 'Normal' &&
      (orderCount(shop, user) > 0 || order.shippingAddress === order.billingAddress) &&
      order.toPay <= availableCredit(shop, user),
  }[method];
  if (!isAllowed) throw new Refusal('payOtherwise');
}
