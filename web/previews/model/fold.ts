import type { ProductInfo } from '#web/document/context';
import { hasHalves } from '#web/document/product-rules';
import { traitsOf } from '#web/document/product-traits';
import type { Page } from '#web/document/project';

/** Where a drawing is folded: in its middle, or at one of its sides. */
export type PaperFold = 'middle' | 'left' | 'right';

/** Returns how a page is folded. Returns undefined for other pages, such as those held apart by a ring. */
export function foldOf(page: Page, index: number, product: ProductInfo): PaperFold | undefined {
  const { isFoldedCard, isRingBound } = traitsOf(product.preview);
  if (isFoldedCard) return index === 1 ? 'right' : index === 2 ? 'left' : undefined;
  const isSpread = page.kind !== 'cover' && hasHalves(page, product);
  return isSpread && !isRingBound ? 'middle' : undefined;
}

/**
 * Shades the paper that bends down into a fold. The light comes from the left, so the shadow reaches further on the
 * left of the fold than on its right.
 */
export function shadeFold(drawing: HTMLCanvasElement, fold: PaperFold): void {
  const surface = drawing.getContext('2d')!;
  const page = drawing.width / (fold === 'middle' ? 2 : 1);
  const at = { left: 0, middle: drawing.width / 2, right: drawing.width }[fold];
  const shade = (side: 1 | -1, stops: readonly (readonly [at: number, dark: number])[]) => {
    const shadow = surface.createLinearGradient(at, 0, at + side * page, 0);
    for (const [place, dark] of stops) shadow.addColorStop(place, `rgb(38 30 24 / ${dark})`);
    surface.fillStyle = shadow;
    surface.fillRect(side > 0 ? at : at - page, 0, page, drawing.height);
  };
  surface.globalCompositeOperation = 'source-atop';
  if (fold !== 'left')
    shade(-1, [
      [0, 0.5],
      [0.006, 0.34],
      [0.03, 0.2],
      [0.09, 0.09],
      [0.2, 0.03],
      [0.4, 0],
    ]);
  if (fold !== 'right')
    shade(1, [
      [0, 0.42],
      [0.006, 0.22],
      [0.025, 0.09],
      [0.07, 0.03],
      [0.14, 0],
    ]);
  surface.globalCompositeOperation = 'source-over';
}
