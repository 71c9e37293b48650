import { ProjectContext } from '#web/document/context';
import { bleedOf, coverOf, getEditorType } from '#web/document/product-rules';
import { Box, Page, PageObject, Project } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawPage } from '../draw-page';

/** Longer side of a project's picture, as lists and the cart show it. */
const LONGER_SIDE = 900;

/** The first page as lists and the cart show it: JPEG in Base64, or nothing where it can't be drawn. */
export async function getByteArrayFromPage(
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
): Promise<string | undefined> {
  const page = project.pages[0];
  if (!page) return undefined;
  try {
    const shown = visiblePart(page, project, context);
    const zoom = LONGER_SIDE / Math.max(shown.width, shown.height);
    const whole = document.createElement('canvas');
    const only = (object: PageObject) => isSeen(object, context);
    await drawPage(whole, page, project, context, pictures, { width: page.width * zoom, only });
    const part = document.createElement('canvas');
    part.width = Math.round(shown.width * zoom);
    part.height = Math.round(shown.height * zoom);
    part.getContext('2d')!.drawImage(whole, -shown.left * zoom, -shown.top * zoom);
    return part.toDataURL('image/jpeg', 0.92).split(',')[1];
  } catch (error) {
    console.warn('The project has no new picture.', error);
    return undefined;
  }
}

/** What is left after cutting: of a book's unfolded cover only the front. */
function visiblePart(page: Page, project: Project, { product }: ProjectContext): Box {
  const bleed = bleedOf(page, project, product);
  const [width, height] = [page.width - 2 * bleed, page.height - 2 * bleed];
  if (page.kind !== 'cover' || getEditorType(product.preview) !== 'BOOK')
    return { left: bleed, top: bleed, width, height };
  const front = coverOf(product, project.cover)?.width ?? width / 2;
  return { left: page.width - bleed - front, top: bleed, width: front, height };
}

/** Neither texts that won't be printed nor empty holders. */
function isSeen(object: PageObject, context: ProjectContext): boolean {
  if (object.elementType === 'text') return isPrinted(object, context.newText);
  return object.elementType !== 'image' || (!!object.currentImageName && !!context.photo(object.currentImageName));
}
