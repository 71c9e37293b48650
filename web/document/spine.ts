import { ProductInfo } from './context';
import { coverOf, getCoverSpineWidth, getPageCount } from './product-rules';
import { Box, POINT, Page, Project } from './project';

/** From this width on a spine has room for a text. */
export const SPINE_FOR_TEXT = 0.5;

export interface Spine {
  readonly width: number;
  readonly hasText: boolean;
  /** The spine itself, on the unfolded cover. */
  readonly area?: Box;
  /** The strip in one colour: the spine with the hinge on both its sides. */
  readonly strip?: Box;
}

/** The spine of a book's cover. Some books have none, or none that may be designed. */
export function spineOf(cover: Page, project: Project, product: ProductInfo): Spine {
  const info = coverOf(product, project.cover);
  const pageCount = getPageCount(project.pages.length, product.preview);
  const width = info ? getCoverSpineWidth(info.spineThickness, pageCount) : 0;
  if (!info || !width || product.preview === 'ALBUMBOOK-PRO-LINE') return { width, hasText: false };
  const centred = (wide: number): Box => ({
    left: (cover.width - wide) / 2,
    top: 0,
    width: wide,
    height: cover.height,
  });
  const strip = width + 2 * info.jointSetArea;
  return {
    width,
    hasText: width >= SPINE_FOR_TEXT,
    area: centred(width),
    strip: strip >= POINT / 2 ? centred(strip) : undefined,
  };
}
