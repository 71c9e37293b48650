import type { Shop } from '../area';

export const mailTables = `
  create table if not exists mails (
    id integer primary key autoincrement,
    recipient text not null,
    subject text not null,
    text text not null,
    link text not null,
    language text not null,
    sent text not null
  );`;

export interface Mail {
  readonly recipient: string;
  readonly subject: string;
  readonly text: string;
  /**
   * Path of a page. A path with "/app/" leads to a page of the program, others to the shop's own pages. Empty for a
   * mail without a link.
   */
  readonly link: string;
  readonly language: string;
}

/** Adds a mail to the mailbox page, which shows the mails of all customers. */
export function sendMail({ database, now }: Shop, { recipient, subject, text, link, language }: Mail): void {
  database.run(
    'insert into mails (recipient, subject, text, link, language, sent) values (?, ?, ?, ?, ?, ?)',
    ...[recipient, subject, text, link, language, now().toISOString()],
  );
}
