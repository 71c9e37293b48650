import type { PhotoRecord } from '#web/document/photo-record';

/** The part of an edition's record that says where pictures lie. */
export interface PictureFolders {
  /** Stored files as they are. */
  readonly RESOURCE_URL_AMAZON: string;
  /** Stored files in any size. */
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
  /** Where a customer's photo lies. */
  readonly albumCode?: string;
  /** A picture on this computer that stands in until the shop has the photo. */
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

/** A paper or an envelope of a product, as the shop has photographed it. */
export const optionSource = (productCode: string, kind: 'paper' | 'envelope', code: string): PictureSource => ({
  kind: 'preview',
  name: `${productCode}_${code}_${kind === 'paper' ? 'thumb.jpg' : 'envelope.png'}`,
});

/** Sizes that the shop is asked for, by the longer side: few, so that its store and the browser's serve them again. */
const PHOTO_TIERS = [200, 300, 400, 600, 800, 1000, 1200, 1600, 2000, 2500, 3000, 3500, 4000];
const ORNAMENT_TIERS = [200, 600, 800, 1200, 1500];

/** The smallest size that is large enough; the largest where none is, or where the size isn't known. */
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
