import { localizedUrl } from '#web/core/edition/globals';

/**
 * The target of a link from the content server: a route of the program, or an address that opens in the system's
 * browser.
 */
export type Link = { readonly route: string } | { readonly address: string };

/**
 * Reads a link as editors type it. Web addresses, mail and phone numbers lead outside, everything without a scheme is a
 * route. Other schemes, especially scripts, are ignored.
 */
export function linkOf(text: unknown): Link | null {
  const link = typeof text === 'string' ? text.trim() : '';
  if (!link) return null;
  if (/^(https?:\/\/|mailto:|tel:)/i.test(link)) return { address: link };
  if (/^www\./i.test(link)) return { address: `https://${link}` };
  if (link.startsWith('//')) return { address: `https:${link}` };
  if (/^[a-z][a-z\d+.-]*:/i.test(link)) return null;
  return { route: localizedUrl(`/${link.replace(/^[#/]+/, '')}`) };
}

/**
 * The attributes of an anchor for the link. Outside addresses never replace the program's own page, whatever their
 * target.
 */
export function anchorOf(link: Link | null, target?: string | null): { href?: string; target?: string; rel?: string } {
  if (!link) return {};
  const href = 'route' in link ? `#${link.route}` : link.address;
  if (!('route' in link)) return { href, target: '_blank', rel: 'noopener noreferrer' };
  // The host only opens the program in windows whose referrer is the program.
  return target === '_blank' ? { href, target, rel: 'noopener' } : { href };
}
