import { drawFinished } from '#web/canvas/draw-finished';
import type { ProjectContext } from '#web/document/context';
import { isTurned } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { isTransparent } from '../preview-settings';
import { productLayersOf } from './photograph';

/** Draws a page as a part of its product: on its material, cut to its outline, and with the light on it. */
export async function drawInPage(
  target: HTMLCanvasElement,
  index: number,
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
  { width, signal }: { readonly width: number; readonly signal?: AbortSignal },
): Promise<void> {
  const page = project.pages[index];
  if (!page) return;
  const { product } = context;
  // Each print has paper of its own shape, which no picture of the product would fit.
  if (productKind(product.preview) === 'PRINT') {
    await drawFinished(target, page, project, context, pictures, { width, signal });
    return;
  }
  // The picture of the product may reach beyond the page.
  const turned = isTurned(project, product);
  const size = [product.maxWidth || product.width, product.maxHeight || product.height];
  const [wide = 1, high = 1] = turned ? size.toReversed() : size;
  const zoom = width / wide;
  const [pageWidth, pageHeight] = turned ? [product.height, product.width] : [product.width, product.height];
  const [left, top] = turned ? [product.minHeight, product.minWidth] : [product.minWidth, product.minHeight];

  const layer = (name: string) =>
    // A product that lacks one of these pictures is shown without it.
    pictures.load(pictures.address({ kind: 'preview', name }, width)).catch(() => undefined);
  const files = productLayersOf(project, context, index);
  const drawing = document.createElement('canvas');
  const [mask, alpha, light] = await Promise.all([
    layer(files.mask),
    layer(files.alpha),
    layer(files.maskoverlay),
    drawFinished(drawing, page, project, context, pictures, {
      width: pageWidth * zoom,
      isClear: isTransparent(product),
      signal,
    }),
  ]);
  if (signal?.aborted) return;

  const height = Math.round(high * zoom);
  const seen = document.createElement('canvas');
  seen.width = width;
  seen.height = height;
  const outline = seen.getContext('2d')!;
  if (alpha) {
    outline.drawImage(alpha, 0, 0, width, height);
    outline.globalCompositeOperation = 'source-in';
  }
  outline.drawImage(drawing, left * zoom, top * zoom, pageWidth * zoom, pageHeight * zoom);
  target.width = width;
  target.height = height;
  const surface = target.getContext('2d')!;
  for (const each of [mask, seen, light]) if (each) surface.drawImage(each, 0, 0, width, height);
}
