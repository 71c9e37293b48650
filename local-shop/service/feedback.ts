/*
 * Stores what customers send to the shop: contact messages with their attachments, and star
 * ratings. A contact message passes through three steps in a fixed order: its row, its files, then
 * a mail to the sender. Ratings go into a table of their own, from which the last route reads a
 * customer's latest date.
 */
import { readEmail } from '../accounts/account';
import type { Area } from '../area';
import { timeText } from '../dates';
import { Refusal } from '../fields';
import { sendMail } from '../mail/mails';
import { message } from '../store/texts';

export const feedbackTables = `
  create table if not exists contacts (
    id integer primary key autoincrement,
    email text not null,
    subject text not null,
    text text not null,
    orderNumber text not null,
    sent text not null
  );
  create table if not exists ratings (
    id integer primary key autoincrement,
    userId integer references users on delete set null,
    stars integer not null,
    comment text not null,
    orderNumber text not null,
    given text not null
  );`;

/** Messages from customers to the shop. */
export const feedback: Area = {
  'admin/contact/case': {
    token: 'default',
    async handle({ data, files, language }, shop) {
      const email = readEmail(data, 'email', language);
      const text = data.filled('emailMessage');
      if (text.length > 20_000) throw new Refusal('The message is too long.');
      const { id } = shop.database.run(
        'insert into contacts (email, subject, text, orderNumber, sent) values (?, ?, ?, ?, ?)',
        ...[email, data.text('subject', ''), text, data.text('orderno', ''), shop.now().toISOString()],
      );
      // The row has to come first, because its id names the folder: two files sent with message 7
      // become "contacts/7/1" and "contacts/7/2". A failed write throws, so no mail goes out.
      for (const [index, { bytes }] of files.entries()) await shop.files.write(`contacts/${id}/${index + 1}`, bytes);
      sendMail(shop, {
        recipient: email,
        subject: message(language, 'contactSubject'),
        text: message(language, 'contactText'),
        link: '',
        language,
      });
      return {};
    },
  },
  'device/appratings': {
    token: 'either',
    handle({ data, user }, shop) {
      const stars = data.count('starsCount');
      if (stars < 1 || stars > 5) throw new Refusal('"starsCount" has to be from 1 to 5.');
      // Without a user, the rating is stored with a null userId, which the column allows. Comments
      // are cut to 300 characters instead of being refused.
      shop.database.run(
        'insert into ratings (userId, stars, comment, orderNumber, given) values (?, ?, ?, ?, ?)',
        ...[user?.id ?? null, stars, data.text('comment', '').slice(0, 300), data.text('orderNo', '')],
        timeText(shop.now()),
      );
      return {};
    },
  },
  'device/getlastratingdate': {
    token: 'user',
    // `max` over no rows still gives one row, holding null, which becomes ''. It compares text, so
    // `timeText` has to write dates that sort in order of time.
    handle: ({ user }, { database }) => ({
      lastRatingDate:
        database.get<{ last: string | null }>('select max(given) last from ratings where userId = ?', user.id)?.last ??
        '',
    }),
  },
};
