import { fillFields, type Operation, type Sender, type TokenRule } from './operation';

/** The address of the shop, and what identifies the customer and the program there. */
export interface ShopAccess extends Sender {
  /** Without a slash at the end. */
  readonly apiUrl: string;
  readonly tokens: Readonly<Record<'default' | 'lookup', string>>;
  /** Token of the signed-in customer or guest; empty when there is none. */
  readonly userToken: string;
}

export interface BuiltRequest {
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string | FormData;
}

/** Builds the request of an operation. `token` replaces the operation's own, and is sent without a prefix. */
export function buildRequest<Request>(
  { path, token: rule, data, special }: Operation<Request, unknown, unknown>,
  request: Request | undefined,
  shop: ShopAccess,
  token = tokenFor(rule, shop),
): BuiltRequest {
  const url = `${shop.apiUrl}/service/app/${path}`;
  const filled = typeof data === 'function' ? data(request as never) : fillFields(data, request, shop);
  // The browser sets the content type of a form, because it contains the boundary between the fields.
  if (special.body === 'form') return { url, headers: { Authorization: token }, body: formOf(filled as object) };
  const top = fillFields(special.top ?? {}, request, shop);
  return {
    url,
    headers: { 'Content-Type': 'application/json', Authorization: token },
    body: JSON.stringify({ application: shop.application, ...top, data: filled }),
  };
}

function tokenFor(rule: TokenRule, { tokens, userToken }: ShopAccess): string {
  if (rule === 'user') return userToken;
  return rule === 'user-or-default' ? userToken || tokens.default : tokens[rule];
}

/** A list becomes one field for each entry. */
function formOf(fields: object): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields) as [string, unknown][])
    for (const entry of Array.isArray(value) ? (value as unknown[]) : [value])
      if (entry instanceof Blob) form.append(name, entry);
      else if (entry !== undefined && entry !== null) form.append(name, String(entry as string | number));
  return form;
}
