import { randomInt } from 'node:crypto';
import { digest } from '../accounts/sessions';
import type { Area, Shop } from '../area';
import { Refusal } from '../fields';
import { message } from '../store/texts';
import type { OrderAddress } from './address';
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
      const signs = '23456789ABCDEFGHKMNPRSTUVWXYZ';
      const answer = Array.from({ length: 5 }, () => signs[randomInt(signs.length)]).join('');
      const token = crypto.randomUUID();
      database.run('delete from captchas where until < ?', now().toISOString());
      const until = new Date(now().getTime() + validMs).toISOString();
      database.insert('captchas', { token, answer: digest(answer), until });
      return {
        data: { image: `data:image/svg+xml;base64,${Buffer.from(captchaPicture(answer)).toString('base64')}`, token },
      };
    },
  },

  /** Anyone can send this request, so the reply doesn't reveal whether the order exists. */
  'order/cancelrequest': {
    token: 'default',
    isOnce: true,
    handle({ data, language }, shop) {
      const [token, input] = [data.text('captchaToken', ''), data.text('captchaInput', '').trim().toUpperCase()];
      if (!token || !input) throw new Refusal('charactersWrong', { errorCode: 'CAPTCHA_REQUIRED' });
      const { changes } = shop.database.run(
        'delete from captchas where token = ? and answer = ? and until > ?',
        ...[token, digest(input), shop.now().toISOString()],
      );
      if (!changes) throw new Refusal('charactersWrong', { errorCode: 'INVALID_CAPTCHA' });
      const order = shop.database.get<Order>('select * from orders where id = ?', Number(data.filled('orderNumber')));
      const email = data.filled('email').toLowerCase();
      if (order && (JSON.parse(order.billingAddress) as OrderAddress).email.toLowerCase() === email)
        cancel(shop, order);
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

/** Draws the captcha: each character is rotated and moved a little, and two lines cross them. */
function captchaPicture(answer: string): string {
  const signs = answer.split('').map((sign, index) => {
    const [x, y, angle] = [18 + index * 32, 36 + randomInt(14), randomInt(50) - 25];
    return `<text x="${x}" y="${y}" transform="rotate(${angle} ${x} ${y})">${sign}</text>`;
  });
  const lines = [1, 2].map(() => `<path d="M0 ${randomInt(60)} Q90 ${randomInt(60)} 180 ${randomInt(60)}"/>`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 180 60" width="180" height="60"><rect width="180" height="60" fill="#eef1f5"/>
    <g font-family="sans-serif" font-size="30" font-weight="700" fill="#33415c">${signs.join('')}</g>
    <g fill="none" stroke="#8593ab" stroke-width="2">${lines.join('')}</g></svg>`;
}
