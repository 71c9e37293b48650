import { type CmsFile, type CmsMedia, asList, type OneOrMany } from '../pages/page';

/** The widths that the resizer keeps ready. */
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

/** What a picture that leads somewhere is called when it is read out. */
export function nameOf(media: CmsMedia | undefined): string | null {
  const file = mediaFile(media);
  return media?.title || file?.title || file?.alternativeText || null;
}

/** The whole address of a file; relative ones lie in the shop's store. `store` is the address of the resizer. */
export function fileAddress(url: string | undefined, store: string): string {
  if (url?.startsWith('//')) return `https:${url}`;
  if (!url || /^https?:\/\//i.test(url)) return url ?? '';
  return `${store.replace(/\/+$/, '')}/${url.replace(/^\/+/, '')}`;
}

/** A picture in the widths of the resizer, for `srcset`; empty where it serves the file only as it is. */
export function otherWidths(address: string, store: string): string {
  const path = address.indexOf('/cms-resource/');
  if (path < 0 || address.endsWith('.svg')) return '';
  const base = (store || address.slice(0, path)).replace(/\/+$/, '');
  return widths
    .map((width) => `${base}/fit-in/${width}x0/filters:format(webp)${address.slice(path)} ${width}w`)
    .join(', ');
}
