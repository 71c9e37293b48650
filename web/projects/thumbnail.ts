import { coverSide, drawFinished } from '#web/canvas/draw-finished';
import type { ProjectContext } from '#web/document/context';
import { frontOfPage } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';

/** The longer side of a project's picture in lists and in the cart, in pixels. */
const LONGER_SIDE = 900;

/** A picture of the first page for lists and the cart: JPEG in Base64. Undefined if the page can't be drawn. */
export async function getByteArrayFromPage(
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
): Promise<string | undefined> {
  const page = project.pages[0];
  if (!page) return undefined;
  try {
    const drawing = document.createElement('canvas');
    const isBook = productKind(context.product.preview) === 'BOOK';
    const part = isBook ? coverSide(page, project, context, 'front') : frontOfPage(page, project, context.product);
    const width = LONGER_SIDE * Math.min(1, part.width / part.height);
    await drawFinished(drawing, page, project, context, pictures, { part, width });
    if (isBook) await layBinding(drawing, context, pictures);
    return drawing.toDataURL('image/jpeg', 0.92).split(',')[1];
  } catch (error) {
    console.warn('The project has no new picture.', error);
    return undefined;
  }
}

/** Draws the visible part of a book's binding on its front, such as the hinge. Some products have no picture of it. */
async function layBinding(drawing: HTMLCanvasElement, { product }: ProjectContext, pictures: Pictures): Promise<void> {
  const source = { kind: 'preview', name: `${product.productCode}_frontcover.png` } as const;
  const binding = await pictures.load(pictures.address(source, LONGER_SIDE)).catch(() => undefined);
  if (binding) drawing.getContext('2d')!.drawImage(binding, 0, 0, drawing.width, drawing.height);
}
