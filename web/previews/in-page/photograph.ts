import type { ProjectContext } from '#web/document/context';
import { isTurned, optionOf, setSize } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import { previewOf } from '../preview-settings';

/** A photograph of the finished product that covers the preview, and where the page lies in it. */
export interface Photograph {
  readonly file: string;
  /** Aspect ratio: width divided by height. */
  readonly shape: number;
  /** Which part stays in view when the window has another shape: 0 is left or top, 1 right or bottom. */
  readonly alignX: number;
  readonly alignY: number;
  /** Position and size of the page, in percent of the photograph. */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

const aligned: Readonly<Record<string, number>> = { left: 0, top: 0, center: 0.5, right: 1, bottom: 1 };

/** Returns the photograph of a product, or undefined if it has none. */
export function photographOf(project: Project, { product }: ProjectContext): Photograph | undefined {
  const turned = isTurned(project, product);
  const settings = previewOf(product);
  const number = (name: string): number => Number(settings[name]) || 0;
  const align = (name: string): number => aligned[String(settings[name])] ?? 0;
  const [areaWidth, areaHeight] = [number('areaWidth'), number('areaHeight')];
  const width = number(turned ? 'oheight' : 'owidth');
  if (!areaWidth || !areaHeight || !width) return undefined;
  return {
    file: `${product.productCode}_background${turned ? '_rotated' : ''}.jpg`,
    shape: areaWidth / areaHeight,
    alignX: align(turned ? 'rotatedAlignH' : 'alignH'),
    alignY: align(turned ? 'rotatedAlignV' : 'alignV'),
    left: (100 * number(turned ? 'rotatedLeft' : 'left')) / areaWidth,
    top: (100 * number(turned ? 'rotatedTop' : 'top')) / areaHeight,
    width: (100 * width) / areaWidth,
    height: (100 * number(turned ? 'owidth' : 'oheight')) / areaHeight,
  };
}

/**
 * Returns the pictures that make a page a part of its product: the material below it, the mask of its visible part, and
 * the light on it. Each paper has its own pictures, and so has each page of a card with several pages.
 */
export function productLayersOf(
  project: Project,
  { product }: ProjectContext,
  page: number,
): Readonly<Record<'mask' | 'alpha' | 'maskoverlay', string>> {
  const turned = isTurned(project, product) ? '_rotated' : '';
  const paper = optionOf(product.papers, project.paper);
  const size = setSize(product);
  const [before, after] = paper ? [`_${paper.code}`, ''] : ['', size > 1 ? `_${(page % size) + 1}` : ''];
  const file = (layer: string) => `${product.productCode}${before}_${layer}${after}${turned}.png`;
  return { mask: file('mask'), alpha: file('alpha'), maskoverlay: file('maskoverlay') };
}
