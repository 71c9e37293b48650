import type { FastifyInstance } from 'fastify';
import { readEmail } from '../accounts/account';
import { findKey, newKey, recordAttempt, useKey } from '../accounts/codes';
import { digest } from '../accounts/sessions';
import type { Area, Shop } from '../area';
import { Refusal } from '../fields';
import { formLook, plainPage, takeForms } from '../html';
import { sendMail } from '../mail/mails';
import { message } from '../store/texts';
import type { OrderAddress } from './address';
import { drawCharacters, newCharacters } from './captcha';
import type { Order } from './tables';

const validMs = 300_000;

export const captchaTables = `
  create table if not exists captchas (token text primary key, answer text not null, until text not null);`;

export const cancelling: Area = {
  'order/cancel': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      const order = shop.database.owned<Order>(user, 'orders', { id: data.count('orderNumber') });
      if (!cancel(shop, order)) throw new Refusal('orderPrinting');
      return { message: 'myorder_cancelled' };
    },
  },

  'order/cancelverify': { token: 'user', handle: () => ({}) },

  'order/captcha': {
    token: 'default',
    handle(_, { database, now }) {
      const answer = newCharacters();
      const token = crypto.randomUUID();
      database.run('delete from captchas where until < ?', now().toISOString());
      const until = new Date(now().getTime() + validMs).toISOString();
      database.insert('captchas', { token, answer: digest(answer), until });
      return {
        data: { image: `data:image/svg+xml;base64,${Buffer.from(drawCharacters(answer)).toString('base64')}`, token },
      };
    },
  },

  /**
   * Mails the customer a link that cancels the order. Anyone can send this request, so it changes nothing by itself,
   * and the reply doesn't reveal whether the order exists.
   */
  'order/cancelrequest': {
    token: 'default',
    isOnce: true,
    handle({ data, language }, shop) {
      const [token, input] = [data.text('captchaToken', ''), data.text('captchaInput', '').trim().toUpperCase()];
      if (!token || !input) throw new Refusal('charactersWrong', { errorCode: 'CAPTCHA_REQUIRED' });
      const captcha = shop.database.get<{ answer: string; until: string }>(
        'select * from captchas where token = ?',
        token,
      );
      // Each picture allows a single attempt.
      shop.database.run('delete from captchas where token = ?', token);
      if (captcha?.answer !== digest(input) || captcha.until <= shop.now().toISOString())
        return {
          success: false,
          message: message(language, 'charactersWrong'),
          errorCode: 'INVALID_CAPTCHA',
        };
      const email = readEmail(data, 'email', language);
      if (!recordAttempt(shop, 'mail', email)) return { success: false, message: message(language, 'tooManyTries') };
      const order = shop.database.get<Order>('select * from orders where id = ?', Number(data.filled('orderNumber')));
      if (order && (JSON.parse(order.billingAddress) as OrderAddress).email.toLowerCase() === email)
        sendMail(shop, {
          recipient: email,
          subject: message(language, 'cancelSubject', order.id),
          text: message(language, 'cancelText'),
          link: `/cancel-order/${newKey(shop, 'cancel', String(order.userId), String(order.id))}`,
          language,
        });
      return { message: message(language, 'contactSubject') };
    },
  },
};

/** Cancels an order, unless it is being printed already. */
function cancel({ database }: Shop, order: Order): boolean {
  if (order.stage !== 'INP') return false;
  database.update('orders', order.id, { stage: 'CANCELLED' });
  return true;
}

/**
 * The page behind the mailed link. It only cancels when the customer presses its button, because mail programs open
 * links to check them.
 */
export async function cancellationPage(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  takeForms(server);
  const orderOf = (key: string): Order | undefined => {
    const code = findKey(shop, 'cancel', key);
    return code?.state === 'open' ? shop.database.get('select * from orders where id = ?', code.detail) : undefined;
  };
  const answer = (language: string, text: string, form = '') =>
    plainPage(message(language, 'cancelTitle'), formLook, `<p>${text}</p>${form}`, language);
  server.get<{ Params: { key: string } }>('/cancel-order/:key', ({ params }, reply) => {
    const order = orderOf(params.key);
    const language = order?.language ?? 'en';
    reply.type('text/html');
    if (!order) return reply.send(answer(language, message(language, 'cancelLinkOld')));
    const form = `<form method="post"><button>${message(language, 'cancelNow')}</button></form>`;
    return reply.send(answer(language, message(language, 'cancelSubject', order.id), form));
  });
  server.post<{ Params: { key: string } }>('/cancel-order/:key', ({ params }, reply) => {
    const order = orderOf(params.key);
    const language = order?.language ?? 'en';
    useKey(shop, 'cancel', params.key);
    const result = order ? (cancel(shop, order) ? 'cancelDone' : 'orderPrinting') : 'cancelLinkOld';
    return reply.type('text/html').send(answer(language, message(language, result, order?.id ?? '')));
  });
}
