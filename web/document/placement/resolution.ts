import type { ProductInfo, ProjectContext } from '../context';
import { type Background, type PageObject, type Photo, POINT, type Size } from '../project';
import { zoomOf } from './placement';

/** `bad`: too few pixels for a good print. `limit`: enough for a good one, but not for the best. */
export type PrintQuality = 'good' | 'limit' | 'bad';

export type Resolutions = Pick<ProductInfo, 'ldpi' | 'dpi' | 'hdpi'>;

/** Pixels per inch up to which a picture is bad, and up to which it is at the limit. Backgrounds need fewer. */
function limits(object: PageObject, product: Resolutions): [number, number] {
  return object.elementType === 'background' ? [product.ldpi, product.dpi] : [product.dpi, product.hdpi];
}

/** The size in pixels of a customer's picture, as it is stored. `undefined` if unknown. */
export const storedSize = (object: PageObject, { photo }: Pick<ProjectContext, 'photo'>): Size | undefined =>
  ('currentImageName' in object && object.currentImageName && photo(object.currentImageName)) ||
  ('pixels' in object ? object.pixels : undefined);

/**
 * Print quality of a customer's picture, whose stored size is `source`. Pictures of designs and blurred backgrounds are
 * always good.
 */
export function printQuality(object: PageObject, source: Size, product: Resolutions): PrintQuality {
  const own = object.elementType === 'image' || (object.elementType === 'background' && object.owner === 'user');
  if (!own || !object.currentImageName || !object.imageWidth || !source.width || isBlurredGround(object)) return 'good';
  const [low, high] = limits(object, product);
  const inches = object.imageWidth / 2.54;
  const pixels = shownWidth(source, object.rotation);
  if (pixels <= inches * low + ROUNDING) return 'bad';
  return pixels <= inches * high + ROUNDING ? 'limit' : 'good';
}

/** Whether a background is so blurred that nobody can see its pixels. */
const isBlurredGround = ({ elementType, filters = [] }: Background | Photo): boolean =>
  elementType === 'background' && filters.some(({ type, value }) => type === 'Blur' && Number(value) >= 0.5);

/** Tolerance for rounding errors of centimetres, because a picture exactly at a limit counts as below it. */
const ROUNDING = 1e-6;

const shownWidth = (source: Size, rotation = 0) => (rotation % 180 ? source.height : source.width);

/** The largest zoom of a picture in its holder at which it doesn't print badly, with one decimal. */
export function maxZoom(object: PageObject, source: Size, product: Resolutions): number {
  if (!('imageWidth' in object) || !object.imageWidth) return 1;
  const filling = object.imageWidth / zoomOf(object);
  return Math.round((largestWidth(object, source, product) / filling) * 10) / 10;
}

/** The largest width of a picture at which it doesn't print badly, in centimetres. */
function largestWidth(object: PageObject, source: Size, product: Resolutions): number {
  const rotation = 'rotation' in object ? object.rotation : 0;
  return (shownWidth(source, rotation) / limits(object, product)[0]) * 2.54 - 2 * POINT;
}
