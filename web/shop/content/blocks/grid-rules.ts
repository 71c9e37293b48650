import type { CmsColour, CmsCta, CmsFile, CmsMedia, OneOrMany, RichText } from '../pages/page';
import type { KnownPrices } from '../product-prices';

export interface GridTile {
  /** "Text" for a tile without a picture. */
  box_type?: string;
  box_type_type?: string;
  photos?: OneOrMany<CmsMedia>;
  promo_badge?: CmsFile;
  /** Accessible name of the picture's link. */
  header?: string;
  title_text?: RichText;
  paragraph_text?: RichText;
  background_color?: CmsColour;
  title_color?: CmsColour;
  text_color?: CmsColour;
  text_alignment?: string;
  ctas?: OneOrMany<CmsCta>;
  /** The product whose price the tile shows, unless it brings a price of its own. */
  product_code?: string;
  override_price?: string | null;
  override_promo_price?: string | null;
  override_from_text?: string | null;
}

/** Number of columns and width of the pictures, by the block's design. */
const designs: Readonly<Record<string, { columns: string; sizes: string }>> = {
  'Grid-1-v1': { columns: 'col-12', sizes: '100vw' },
  'Grid-2-v1': {
    columns: 'grid-2 col-md-6',
    sizes: '(max-width: 767px) 88vw, (max-width: 1199px) calc(50vw - 3rem), 630px',
  },
  'Grid-3-v1': {
    columns: 'grid-3 col-md-6 col-lg-4',
    sizes:
      '(max-width: 767px) 88vw, (max-width: 991px) calc(50vw - 3rem), (max-width: 1199px) calc(33vw - 3rem), 400px',
  },
  'Grid-4-v1': {
    columns: 'grid-4 col-md-6 col-lg-4 col-xl-3',
    sizes:
      '(max-width: 767px) 88vw, (max-width: 991px) calc(50vw - 3rem), (max-width: 1199px) calc(33vw - 3rem), 300px',
  },
  'Grid-8-v1': { columns: 'grid-8 col-12 col-sm-6 col-md-4', sizes: '60px' },
};
const usual = designs['Grid-4-v1']!;

export const gridImageSizes = (design: string | undefined): string =>
  design === 'Grid-4D-v1' ? usual.sizes : (designs[design ?? '']?.sizes ?? '100vw');

export function gridClasses(design: string, tile: GridTile): string {
  const isText = tile.box_type?.toLowerCase() === 'text' || tile.box_type_type === 'text';
  const hasPicture = !!tile.photos || !!tile.promo_badge;
  const { columns } = designs[design] ?? usual;
  return columns + (isText ? ' text-card' : design === 'Grid-4D-v1' && hasPicture ? ' grid4d' : '');
}

/** Only the spelling "Text" hides the picture. "text" is just a style. */
export const isTextOnly = (tile: GridTile): boolean => tile.box_type === 'Text';

/** Returns the contents of the price line, or `null` to leave it out. A price of `null` is still loading. */
export function shownPrice(
  tile: GridTile,
  prices: KnownPrices | undefined,
  isLoading: boolean,
): { price: string | null; promoPrice?: string | null; fromText?: string | null } | null {
  const { override_price, override_promo_price, override_from_text: fromText, product_code } = tile;
  const own = { price: override_price ?? '', promoPrice: override_promo_price, fromText };
  if (override_price) return own;
  const found = product_code && prices?.get(product_code);
  if (found) return { price: found.regular, promoPrice: found.promotion, fromText: found.from };
  // A tile with only a promotion price shows it alone, unless the shop knows the regular one.
  if (override_promo_price) return own;
  return product_code && isLoading ? { price: null, fromText } : null;
}
