import { type Material, productOptions } from '#web/api/options';
import type { PhotoRecord } from '#web/document/photo-record';

/** The settings of an edition that tell where pictures are stored. */
export interface PictureFolders {
  /** Address of the stored files in their original size. */
  readonly RESOURCE_URL_AMAZON: string;
  /** Address of the stored files in any size. */
  readonly RESOURCE_URL_AMAZON_LAMDA: string;
  readonly RESOURCE_CONTAINER: string;
  /** Folder of the customers' photos. */
  readonly PROJECT_NORMAL: string;
  readonly oemCode: string;
}

/** A picture that a page can show. Masks and frames are ornaments; logos and previews belong to the product. */
export interface PictureSource {
  readonly kind: 'photo' | 'background' | 'ornament' | 'logos' | 'preview';
  readonly name: string;
  /** Code of the album that contains a customer's photo. */
  readonly albumCode?: string;
  /** Address of a picture on this computer, shown until the shop has the photo. */
  readonly localUrl?: string;
}

export const photoSource = ({
  Image: name,
  albumCode,
  localUrl,
}: Pick<PhotoRecord, 'Image' | 'albumCode' | 'localUrl'>): PictureSource => ({
  kind: 'photo',
  name,
  albumCode,
  localUrl,
});

/** Returns the shop's photo of a material of a product. */
export const optionSource = (productCode: string, kind: Material, code: string): PictureSource => ({
  kind: 'preview',
  name: `${productCode}_${code}_${productOptions[kind].picture}`,
});

/**
 * Sizes requested from the shop, by the longer side. There are only a few, so that the caches of the shop and the
 * browser can reuse them.
 */
const PHOTO_TIERS = [200, 300, 400, 600, 800, 1000, 1200, 1600, 2000, 2500, 3000, 3500, 4000];
const ORNAMENT_TIERS = [200, 600, 800, 1200, 1500];

/**
 * Returns the smallest size that is large enough. Returns the largest one if none is, or if the wanted size is unknown.
 */
function pickTier(tiers: readonly number[], pixels: number): number {
  return tiers.find((tier) => tier >= pixels) ?? tiers.at(-1)!;
}

/** Address of a picture whose longer side is shown `pixels` long. */
export function pictureAddress(source: PictureSource, pixels: number, folders: PictureFolders): string {
  if (source.localUrl) return source.localUrl;
  const { RESOURCE_URL_AMAZON, RESOURCE_CONTAINER, oemCode } = folders;
  if (source.kind === 'logos') return `${RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}logos/${oemCode}/${source.name}`;
  if (source.kind === 'preview') return `${RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/preview/${source.name}`;
  const tier = pickTier(source.kind === 'photo' ? PHOTO_TIERS : ORNAMENT_TIERS, pixels);
  const sized = `${folders.RESOURCE_URL_AMAZON_LAMDA}fit-in/${tier}x${tier}/`;
  const name = encodeURIComponent(source.name);
  if (source.kind === 'photo') return `${sized}${folders.PROJECT_NORMAL}${source.albumCode ?? ''}/${name}`;
  return `${sized}${source.kind === 'background' ? 'backgrounds' : 'ornaments'}/thumb/1500/${name}`;
}
