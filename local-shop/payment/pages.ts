/*
 * Serves the payment provider's side of a purchase: scripts and texts for the shop's pages, an
 * HTML page where the customer picks how a payment ends, and small routes for cards and PayPal.
 * The routes keep no state of their own; they look a payment up by the id in the address and leave
 * changes to the ledger functions. A button on the HTML page posts to the outcome route, which
 * concludes the payment and redirects to the return address stored with it. An id that matches no
 * payment gets a 404.
 */
import cors from '@fastify/cors';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import type { Shop } from '../area';
import { Fields, isRecord } from '../fields';
import { escaped, takeForms } from '../html';
import { ordersOf } from '../orders/settle';
import { cents } from '../prices/money';
import { paymentText, textsOf } from '../store/texts';
import { lateMs } from './drop-in';
import { recordApproval, concludePayment, paymentOf, recordPayment } from './ledger';
import type { Payment, PaymentState } from './tables';

/**
 * Possible results on the provider's page: state, reason, and the text key of the button if it isn't the name of the
 * result.
 */
const outcomes: Readonly<Record<string, readonly [state: PaymentState, reason: string, caption?: string]>> = {
  authorised: ['authorised', '', 'pay'],
  refused: ['refused', '2'],
  'refused-unknown': ['refused', '99'],
  pending: ['pending', ''],
  late: ['authorised', ''],
  error: ['failed', ''],
  cancelled: ['cancelled', '', 'cancel'],
};

/** The payment provider: its scripts for the shop's pages, and the page on which customers confirm a payment. */
export async function paymentPages(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  // The drop-in runs in the shop's page and sends its requests from there.
  await server.register(cors, { origin: '*' });
  // Resolved against this module, so the folder from which the server is started doesn't matter.
  await server.register(files, { root: fileURLToPath(new URL('./scripts', import.meta.url)) });
  // A language without texts gets the English ones, so the scripts can pass on whatever language
  // the page has.
  server.get<{ Params: { language: string } }>('/texts/:language', (request, reply) =>
    reply.send(textsOf('payment', request.params.language) ?? textsOf('payment', 'en')),
  );
  takeForms(server);

  // The older way of opening this page submits a form.
  server.route<{ Params: { id: string } }>({
    method: ['GET', 'POST'],
    url: '/pay/:id',
    // Only a waiting payment gets buttons. Reloading the page after a choice therefore shows the
    // way back and offers no second choice.
    handler: (request, reply) => {
      const payment = paymentOf(shop, request.params.id);
      if (!payment)
        return reply
          .status(404)
          .type('text/html')
          .send(page('en', paymentText('en', 'unknown'), ''));
      const language = ordersOf(shop, payment.reference)[0]?.language ?? 'en';
      return reply
        .type('text/html')
        .send(payment.state === 'waiting' ? choices(payment, language) : goneOn(payment, language));
    },
  });

  server.post<{ Params: { id: string; outcome: string } }>('/pay/:id/:outcome', async (request, reply) => {
    const { id, outcome } = request.params;
    const payment = paymentOf(shop, id);
    // Object.hasOwn rejects inherited names such as "constructor", which a plain lookup would
    // find. It also makes the non-null assertion below valid.
    if (!payment || !Object.hasOwn(outcomes, outcome)) return reply.status(404).send({ success: false });
    const [state, reason] = outcomes[outcome]!;
    // The answers below use the payment that the ledger returns, not the requested state.
    const ended = shop.database.transaction(() => concludePayment(shop, payment, state, reason));
    // The wait comes after the transaction, so the payment is already concluded while the
    // customer's browser still waits for the answer.
    if (outcome === 'late') await setTimeout(lateMs);
    // Pages that wait for the result themselves request it as JSON.
    if (request.headers.accept === 'application/json') return reply.send({ state: ended.state });
    // Status 303 makes the browser open the shop's page with GET, although this request was a
    // POST.
    return reply.redirect(wayBack(ended), 303);
  });

  // Records just the bank's answer and takes no money yet. Any outcome other than "confirmed"
  // counts as a refusal.
  server.post<{ Params: { id: string; outcome: string } }>('/card/:id/:outcome', (request, reply) => {
    const payment = paymentOf(shop, request.params.id);
    if (!payment) return reply.status(404).send({});
    return reply.send({ state: recordApproval(shop, payment, request.params.outcome === 'confirmed').state });
  });

  /** An order that a page creates directly at PayPal. */
  server.post('/paypal/orders', (request, reply) => {
    const data = new Fields(isRecord(request.body) ? request.body : {});
    // The amount arrives as a decimal number and is stored in cents, so 19.9 becomes 1990. The
    // reference may be missing, unlike the currency.
    const { id } = recordPayment(shop, {
      reference: data.text('reference', ''),
      amount: cents(data.number('amount')),
      currency: data.filled('currency'),
      method: 'PayPal',
    });
    return reply.send({ id });
  });
  server.post<{ Params: { id: string } }>('/paypal/:id/approve', (request, reply) => {
    const payment = paymentOf(shop, request.params.id);
    return payment ? reply.send({ state: recordApproval(shop, payment, true).state }) : reply.status(404).send({});
  });
  server.post<{ Params: { id: string } }>('/paypal/:id/complete', (request, reply) => {
    const payment = paymentOf(shop, request.params.id);
    // An unknown payment and one that isn't approved get the same answer, so a second call after a
    // successful one ends here as well.
    if (payment?.state !== 'approved') return reply.status(404).send({});
    const { state } = shop.database.transaction(() => concludePayment(shop, payment, 'authorised'));
    const status = state === 'authorised' ? 'COMPLETED' : 'DECLINED';
    const payments = { authorizations: [{ id: payment.id, status }], captures: [{ id: payment.id, status }] };
    return reply.send({ id: payment.id, status, purchase_units: [{ payments }] });
  });
}

/** The address of the shop's page with the payment's id in the query, which has to be in front of any "#". */
function wayBack(payment: Payment): string {
  // Without a return address, the customer lands on the payment's own page, which shows the ended
  // payment by then.
  if (!payment.returnUrl) return `/payment/pay/${payment.id}`;
  // With the id 7, "/?a=b#/cart" becomes "/?a=b&redirectResult=7#/cart". Text appended to the end
  // would become part of the fragment.
  const address = new URL(payment.returnUrl);
  if (payment.isForm) {
    address.searchParams.set('MD', payment.id);
    address.searchParams.set('PaRes', payment.id);
  } else address.searchParams.set('redirectResult', payment.id);
  return address.href;
}

/**
 * Each button has its own form, because the outcome is part of the address. The caption is the
 * outcome's name unless the table gives another: "late" uses its own text, "authorised" uses
 * "pay".
 */
function choices({ id, amount, currency, reference }: Payment, language: string): string {
  const buttons = Object.entries(outcomes).map(
    ([outcome, [, , caption = outcome]]) =>
      `<form method="post" action="/payment/pay/${id}/${outcome}"><button name="${outcome}">${paymentText(language, caption)}</button></form>`,
  );
  // Amounts are in cents, so 1990 is shown as 19.90 in the customer's format.
  const price = new Intl.NumberFormat(language, { style: 'currency', currency }).format(amount / 100);
  return page(language, paymentText(language, 'bill', price, reference), buttons.join(''));
}

/**
 * The address needs escaping because its query can contain "&" and whatever the shop's return
 * address brought along.
 */
const goneOn = (payment: Payment, language: string) =>
  page(
    language,
    paymentText(language, 'ended'),
    `<a href="${escaped(wayBack(payment))}">${paymentText(language, 'back')}</a>`,
  );

/**
 * Escapes the title but inserts the content as it is, so callers have to pass finished markup and
 * escape the values in it themselves.
 */
const page = (language: string, title: string, content: string) => `<!doctype html>
<html lang="${language}"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${paymentText(language, 'title')}</title><link rel="stylesheet" href="/payment/payment.css"></head>
<body class="payment-page"><main><p>${paymentText(language, 'provider')}</p><h1>${escaped(title)}</h1>${content}</main></body></html>`;
