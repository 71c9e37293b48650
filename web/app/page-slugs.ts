/** Phones have home pages of their own. */
const homeArea = globalThis.window?.phoneShell ? 'mapp' : 'dapp';

/**
 * The content pages that may belong to an address, best match first: its own page, then those above it ("/app/a/b",
 * "/app/a"). The program has different home pages before and after signing in.
 */
export function pageSlugs(url: string, isSignedIn: boolean, home = homeArea): string[] {
  const parts = url.split(/[?#]/)[0]!.split('/').filter(Boolean);
  // Switching the language leads to the home page for visitors by its own address.
  if (['', 'home', 'dapp/home-login'].includes(parts.join('/')))
    return [isSignedIn ? `/${home}/home` : `/${home}/home-login`];
  if (parts.length === 1 && parts[0] === '404') return ['/404'];
  const area = ['app', 'dapp'].includes(parts[0]!) && parts.length > 1 ? parts.shift()! : 'app';
  return parts.map((_, index) => `/${area}/${parts.slice(0, parts.length - index).join('/')}`);
}
