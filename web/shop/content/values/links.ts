import { localizedUrl } from '#web/core/edition/globals';

/** Where a link of the content server leads: a route of the program, or an address that the system's browser opens. */
export type Link = { readonly route: string } | { readonly address: string };

/**
 * Reads a link as editors type it. Web addresses, mail and phone numbers lead outside, everything without a scheme is a
 * route; other schemes, scripts above all, lead nowhere.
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

/** The attributes of an anchor for the link. Outside addresses never replace the program's own page. */
export function anchorOf(link: Link | null): { href?: string; target?: string; rel?: string } {
  if (!link) return {};
  if ('route' in link) return { href: `#${link.route}` };
  return { href: link.address, target: '_blank', rel: 'noopener noreferrer' };
}
