import { shopKeys } from '#editions/shop-keys';
import type { Shop } from './area';
import type { Json } from './fields';

/** Calls an operation like the program does. Without a customer's token, the request is signed out. */
export async function ask(
  shop: Shop,
  path: string,
  data: Json | Json[],
  token: string = shopKeys.visitor,
  beside: Json = {},
): Promise<Json> {
  const reply = await fetch(`${shop.url}/backend/service/app/${path}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: token },
    body: JSON.stringify({ application: 'ONL v 1.0.0', ...beside, data }),
  });
  const text = await reply.text();
  return text.startsWith('{') ? (JSON.parse(text) as Json) : { text };
}

/** All rows of the database as text, to check whether something has changed. */
export const everythingIn = ({ database }: Shop): string =>
  JSON.stringify(
    database
      .all<{ name: string }>(`select name from sqlite_master where type = 'table' and name not like 'sqlite_%'`)
      .map(({ name }) => [name, database.all(`select * from "${name}"`)]),
  );

/** Creates a guest and returns the guest's token. */
export async function guestOf(shop: Shop): Promise<string> {
  return String((await ask(shop, 'user/getguestsession', {})).userAuth);
}
