import type { Program } from './harness';

/** Returns the latest email to a customer, as the mailbox shows it. */
export async function newestMail({ shop }: Program, to: string): Promise<string> {
  const mailbox = await (await fetch(`${shop.url}/mail?to=${encodeURIComponent(to)}`)).text();
  return mailbox.slice(mailbox.indexOf('<article'), mailbox.indexOf('</article>'));
}

/** Returns the link in the latest email to a customer. */
export const mailedLink = async (program: Program, to: string): Promise<string> =>
  /href="(http[^"]+)"/.exec(await newestMail(program, to))![1]!.replaceAll('&#38;', '&');
