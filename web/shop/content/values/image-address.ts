import { type CmsFile, type CmsMedia, asList, type OneOrMany } from '../pages/page';

/** The widths in which the image resizer provides pictures. */
const widths = [
  16, 32, 48, 64, 96, 128, 256, 384, 512, 576, 640, 750, 828, 1080, 1200, 1280, 1440, 1536, 1920, 2048, 2400, 2560,
  3072,
];

/** The file of a picture or video, however the block wraps it. */
export function mediaFile(media: OneOrMany<CmsMedia | CmsFile> | string | undefined): CmsFile | null {
  if (typeof media === 'string') return { url: media };
  const first = asList(media)[0];
  if (!first) return null;
  return ('photo' in first ? asList(first.photo)[0] : first) ?? null;
}

/** Returns the accessible name of a linked picture. */
export function accessibleNameOf(media: CmsMedia | undefined): string | null {
  const file = mediaFile(media);
  return media?.title || file?.title || file?.alternativeText || null;
}

/** Returns the full address of a file. Relative addresses refer to `store`, the address of the image resizer. */
export function fileAddress(url: string | undefined, store: string): string {
  if (url?.startsWith('//')) return `https:${url}`;
  if (!url || /^https?:\/\//i.test(url)) return url ?? '';
  return `${store.replace(/\/+$/, '')}/${url.replace(/^\/+/, '')}`;
}

/** Returns a picture in all widths of the image resizer, for `srcset`. Empty if the resizer can't scale the file. */
export function otherWidths(address: string, store: string): string {
  const path = address.indexOf('/cms-resource/');
  if (path < 0 || address.endsWith('.svg')) return '';
  const base = (store || address.slice(0, path)).replace(/\/+$/, '');
  return widths
    .map((width) => `${base}/fit-in/${width}x0/filters:format(webp)${address.slice(path)} ${width}w`)
    .join(', ');
}
