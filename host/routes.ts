/** Address of a route of the application, however it was written: "cart", "/cart", "#/cart" or "/#/cart". */
export function routeAddress(appUrl: string, route = '', query = ''): string {
  const bare = route.replace(/^\/?#/, '');
  return `${appUrl}/${query}#${bare.startsWith('/') ? bare : `/${bare}`}`;
}

/**
 * Returns the address for a new window. Web addresses stay as they are, anything else is a route. Returns undefined for
 * local files and invalid addresses.
 */
export function windowAddress(appUrl: string, routeOrAddress: string): string | undefined {
  if (/^file:/i.test(routeOrAddress.trim())) return undefined;
  if (!/^https?:\/\//i.test(routeOrAddress)) return routeAddress(appUrl, routeOrAddress);
  return URL.canParse(routeOrAddress) ? routeOrAddress : undefined;
}

/** Whether a link leaves the program: a website, email address or phone number, which the system opens. */
export const leadsOutside = (url: string, appUrl: string): boolean =>
  /^(https?:|mailto:|tel:)/i.test(url) && !url.startsWith(`${appUrl}/`);

/** Returns the first command-line argument that is a link with the program's scheme. */
export const linkAmong = (args: readonly string[], scheme: string): string | undefined =>
  args.find((arg) => arg.startsWith(`${scheme}://`));
