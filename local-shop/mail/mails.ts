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
  /** Path of a page: with "/app/" in it, it is one of the program's; others are the shop's own. Empty for a mail without a link. */
  readonly link: string;
  readonly language: string;
}

/** Puts a mail into the mailbox page, where everybody's mails arrive. */
export function sendMail({ database, now }: Shop, { recipient, subject, text, link, language }: Mail): void {
  database.run(
    'insert into mails (recipient, subject, text, link, language, sent) values (?, ?, ?, ?, ?, ?)',
    ...[recipient, subject, text, link, language, now().toISOString()],
  );
}
