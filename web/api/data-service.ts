import { inject, InjectionToken } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { askAgain } from './ask-again';
import type { Operation } from './operation';
import { account } from './operations/account';
import { cart } from './operations/cart';
import { catalogue } from './operations/catalogue';
import { designs } from './operations/designs';
import { layouts } from './operations/layouts';
import { orders } from './operations/orders';
import { payment } from './operations/payment';
import { photos } from './operations/photos';
import { projects } from './operations/projects';
import { sharing } from './operations/sharing';
import { shop } from './operations/shop';
import { signIn } from './operations/sign-in';
import type { Reply } from './reply';
import { buildRequest, type ShopAccess } from './request';
import { send, type SendOptions } from './send';
import { SessionStore } from './session/session-store';
import { readUserInfo } from './session/user-info';
import { staticFiles } from './static-files';

/** All tables as one. If two of them share a name, it is named in the type, and nothing that uses it compiles. */
type Joined<Tables extends readonly unknown[], Names = never> = Tables extends readonly [infer Table, ...infer Others]
  ? [keyof Table & Names] extends [never]
    ? Table & Joined<Others, Names | keyof Table>
    : { readonly nameUsedTwice: keyof Table & Names }
  : unknown;

const join = <Tables extends readonly object[]>(...tables: Tables): Joined<Tables> =>
  Object.assign({}, ...tables) as Joined<Tables>;

export const operations = join(
  account,
  cart,
  catalogue,
  designs,
  layouts,
  orders,
  payment,
  photos,
  projects,
  sharing,
  shop,
  signIn,
);

/** Text keys for the content of each table, in the words of the menu and the cart. */
const names: readonly (readonly [table: object, text: string])[] = [
  [account, 'web.home_myaccount'],
  [cart, 'web.nav_cart_tooltip'],
  [catalogue, 'web.mycart_products'],
  [orders, 'web.home_myorders'],
  [payment, 'web.mycart_stepper_coupon'],
  [photos, 'web.nav_myphotos_tooltip'],
  [projects, 'web.home_my_project'],
];

type Call<Row> =
  Row extends Operation<infer Request, infer Answer, infer Refused>
    ? object extends Request
      ? (request?: Request, options?: SendOptions) => Promise<Reply<Answer, Refused>>
      : (request: Request, options?: SendOptions) => Promise<Reply<Answer, Refused>>
    : never;

/** All operations of the shop as methods, such as `shop.loadCart()`, and its static files. */
export type DataService = Joined<[Operations, typeof staticFiles]>;

type Operations = { readonly [Name in keyof typeof operations]: Call<(typeof operations)[Name]> };

export const DataService = new InjectionToken<DataService>('DataService', {
  providedIn: 'root',
  factory: () => {
    const { refusals } = inject(SessionStore);
    return join(
      operationsOf(shopOfPage, () => refusals.update((count) => count + 1)),
      staticFiles,
    );
  },
});

/**
 * Turns the operations into methods that send requests to a shop. The shop's address, the language and the user are
 * looked up for each request. `noteRefusal` is called whenever a request of a customer is refused.
 */
export function operationsOf(shopNow: () => ShopAccess, noteRefusal?: () => void): Operations {
  const calls = Object.entries(operations).map(([name, operation]) => [
    name,
    async (request: unknown, options?: SendOptions) => {
      const reply = await ask(operation as Operation<unknown, object, object>, request, shopNow(), options);
      if (!reply.success && reply.reason === 'refused' && operation.token === 'user') noteRefusal?.();
      return reply;
    },
  ]);
  return Object.fromEntries(calls) as Operations;
}

/** Requests that only read are repeated if the shop fails. Requests that change something are sent only once. */
async function ask(
  operation: Operation<unknown, object, object>,
  request: unknown,
  shop: ShopAccess,
  options?: SendOptions,
): Promise<Reply> {
  const once = () => send(operation, request, shop, options);
  if (!operation.special.isRead) {
    const reply = await once();
    if (reply.success) askAgain.noteChange();
    return reply;
  }
  const { url, headers, body } = buildRequest(operation, request, shop, options?.token);
  return askAgain.ask({
    key: `${url} ${headers['Authorization']} ${body as string}`,
    ask: once,
    isShopWell: async () => (await send(operations.getOemSettings, {}, shop)).success,
    mayBeNo: operation.special.mayBeNo,
    what: names.find(([table]) => Object.values(table).includes(operation))?.[1],
    signal: options?.signal,
  });
}

function shopOfPage(): ShopAccess {
  const user = readUserInfo();
  return {
    apiUrl: EnvironmentConfig.API_URL,
    oemCode: EnvironmentConfig.oemCode,
    lang: AppGlobals.lang,
    application: AppGlobals.application,
    isDesigner: user?.isDesigner === 'Yes' ? 'Yes' : 'No',
    userToken: user?.auth ?? '',
    tokens: { default: EnvironmentConfig.GLOBAL_AUTH_KEY, lookup: EnvironmentConfig.SESSION_LOOKUP_KEY },
  };
}
