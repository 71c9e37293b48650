/*
 * Builds the record of a grid from two sorts of tiles. Tiles with neither title nor words take
 * their content from the catalogue, the others bring their own. Both are filtered before any
 * record is made.
 */
import { categoryOf } from '../../catalogue/categories';
import { products } from '../../catalogue/products/products';
import { isOnSale } from '../../catalogue/records';
import { leadsToOffer } from '../addresses';
import type { Grid, Tile } from '../blocks';
import { file, photo } from '../pictures';
import { headOf } from './block-fields';
import type { Place } from './place';

const isProduct = ({ title, words }: Tile): boolean => !title && !words;

/** Leaves out tiles for products that can't be ordered yet. The other tiles fill the grid. */
export function gridFields(grid: Grid, place: Place) {
  const { tiles, design } = grid;
  const offered = tiles.filter((tile) =>
    isProduct(tile) ? isOnSale(products[tile.product!]!) : leadsToOffer(tile.link),
  );
  // If one of four tiles drops out, the design becomes `Grid-3-v1`; a complete grid keeps the
  // design it was given.
  return {
    design: offered.length < tiles.length ? `Grid-${offered.length}-v1` : design,
    ...headOf(grid, place),
    height: 'small',
    boxes: offered.map((tile) => (isProduct(tile) ? productRecord(tile.product!, place) : tileRecord(tile, place))),
  };
}

/**
 * A picture takes precedence over an icon, and only the picture carries the tile's link. `photos`
 * is a single object here, not a list.
 */
const tileRecord = ({ photo: picture, icon, link, title, words, product }: Tile, { wording }: Place) => ({
  box_type: picture || icon ? 'Image' : 'Text',
  ...(title && { header: wording.text(title), title_text: wording.rich(title) }),
  ...(picture ? { photos: photo(picture, wording, link) } : icon && { photos: { photo: file(icon, wording) } }),
  ...(words && { paragraph_text: wording.rich(words) }),
  ...(product && { product_code: product }),
  ctas: [],
});

function productRecord(code: string, { wording, next }: Place) {
  const { name, about, category } = products[code]!;
  // This address is already complete, so it is set beside the photo below instead of going through
  // `photo`, which would pass it to `wording.address`.
  const link = `${wording.text(categoryOf(category).url)}?product=${code}`;
  return {
    box_type: 'Image',
    header: wording.text(name),
    product_code: code,
    photos: { ...photo(`${code}-1`, wording), link },
    title_text: wording.rich(name),
    paragraph_text: wording.rich(about),
    ctas: [{ id: next(), text: wording.text(['Ansehen', 'View']), link, target: '_self' }],
  };
}
