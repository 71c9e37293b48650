import { withObjectsOf, withPage } from '../changes';
import type { ProductInfo } from '../context';
import { boundsOf } from '../placement/bounds';
import { coverOf, getCoverSpineWidth, getPageCount, hasWindow } from '../product-rules';
import { type Project, SPINE_TEXT } from '../project';

/**
 * The project with everything that was added to a cover with a window where it shows, and with all of it once there is
 * another cover. What the customer moves elsewhere afterwards stays there.
 */
export function intoEditArea(project: Project, before: Project, product: ProductInfo): Project {
  const page = project.pages.find(({ kind }) => kind === 'cover');
  const cover = coverOf(product, project.cover);
  if (!hasWindow(product) || !page || !cover?.editArea.width) return project;
  const former = before.pages.find(({ id }) => id === page.id);
  const isSameCover = before.cover === project.cover;
  if (!former || (former === page && isSameCover)) return project;
  const spine = getCoverSpineWidth(cover.spineThickness, getPageCount(project.pages.length, product.preview));
  const { x, y, width, height } = cover.editArea;
  const [left, top] = [spine + x, y];
  const known = new Set(isSameCover ? former.objects.map(({ elementId }) => elementId) : []);
  const objects = page.objects.map((object) => {
    const isFree = ['image', 'text', 'clipart'].includes(object.elementType) && object.name !== SPINE_TEXT;
    if (!isFree || known.has(object.elementId)) return object;
    const box = boundsOf(object);
    const [across, down] = [box.left + box.width / 2 - left, box.top + box.height / 2 - top];
    const shows = across >= 0 && across <= width && down >= 0 && down <= height;
    return shows ? object : { ...object, left: object.left + left - box.left, top: object.top + top - box.top };
  });
  return withPage(project, page.id, () => withObjectsOf(page, objects));
}
