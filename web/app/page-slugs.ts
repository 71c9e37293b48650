/** Phones have home pages of their own. */
const homeArea = globalThis.window?.phoneShell ? 'mapp' : 'dapp';

/**
 * Which content pages may belong to an address, the best first: its own, then those above it ("/app/a/b", "/app/a").
 * The home page of the program is another one before and after signing in.
 */
export function pageSlugs(url: string, isSignedIn: boolean, home = homeArea): string[] {
  const parts = url.split(/[?#]/)[0]!.split('/').filter(Boolean);
  // A change of language leads to the visitors' home page by its own address.
  if (['', 'home', 'dapp/home-login'].includes(parts.join('/')))
    return [isSignedIn ? `/${home}/home` : `/${home}/home-login`];
  if (parts.length === 1 && parts[0] === '404') return ['/404'];
  const area = ['app', 'dapp'].includes(parts[0]!) && parts.length > 1 ? parts.shift()! : 'app';
  return parts.map((_, index) => `/${area}/${parts.slice(0, parts.length - index).join('/')}`);
}
