import type { Program } from './harness';

/** The newest mail to a customer, as the mailbox shows it. */
export async function newestMail({ shop }: Program, to: string): Promise<string> {
  const mailbox = await (await fetch(`${shop.url}/mail?to=${encodeURIComponent(to)}`)).text();
  return mailbox.slice(mailbox.indexOf('<article'), mailbox.indexOf('</article>'));
}

/** The link of that mail. */
export const mailedLink = async (program: Program, to: string): Promise<string> =>
  /href="(http[^"]+)"/.exec(await newestMail(program, to))![1]!.replaceAll('&#38;', '&');
