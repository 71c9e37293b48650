/** Address of a route of the application, however it was written: "cart", "/cart", "#/cart" or "/#/cart". */
export function routeAddress(appUrl: string, route = '', query = ''): string {
  const bare = route.replace(/^\/?#/, '');
  return `${appUrl}/${query}#${bare.startsWith('/') ? bare : `/${bare}`}`;
}

/**
 * What an extra window shows: a web address as it is, anything else as a route. Undefined for files of this machine, and
 * for what is no whole address.
 */
export function windowAddress(appUrl: string, routeOrAddress: string): string | undefined {
  if (/^file:/i.test(routeOrAddress.trim())) return undefined;
  if (!/^https?:\/\//i.test(routeOrAddress)) return routeAddress(appUrl, routeOrAddress);
  return URL.canParse(routeOrAddress) ? routeOrAddress : undefined;
}

/** Whether a link leads out of the program: to a website, a mail or a call, for which the system has programs. */
export const leadsOutside = (url: string, appUrl: string): boolean =>
  /^(https?:|mailto:|tel:)/i.test(url) && !url.startsWith(`${appUrl}/`);

/** The first of a start's arguments that is a link of the program's own scheme. */
export const linkAmong = (args: readonly string[], scheme: string): string | undefined =>
  args.find((arg) => arg.startsWith(`${scheme}://`));
