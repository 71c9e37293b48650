import { withObjectsOf, withPage } from '../changes';
import type { ProductInfo } from '../context';
import { boundsOf, isOver } from '../placement/bounds';
import { coverOf } from '../product-rules';
import { traitsOf } from '../product-traits';
import { type Project, SPINE_TEXT } from '../project';
import { spineOf } from './spine';

/**
 * Moves objects that were added to a cover with a window into the visible area. After a change of cover, this applies
 * to all objects. Objects that the customer moves elsewhere afterwards stay there.
 */
export function moveIntoEditArea(project: Project, before: Project, product: ProductInfo): Project {
  const page = project.pages.find(({ kind }) => kind === 'cover');
  const cover = coverOf(product, project.cover);
  if (!traitsOf(product.preview).hasWindow || !page || !cover?.editArea.width) return project;
  const former = before.pages.find(({ id }) => id === page.id);
  const isSameCover = before.cover === project.cover;
  if (!former || (former === page && isSameCover)) return project;
  const { x, y, width, height } = cover.editArea;
  const area = { left: spineOf(page, project, product).width + x, top: y, width, height };
  const known = new Set(isSameCover ? former.objects.map(({ elementId }) => elementId) : []);
  const objects = page.objects.map((object) => {
    const isFree = ['image', 'text', 'clipart'].includes(object.elementType) && object.name !== SPINE_TEXT;
    if (!isFree || known.has(object.elementId)) return object;
    const box = boundsOf(object);
    if (isOver(box, area)) return object;
    return { ...object, left: object.left + area.left - box.left, top: object.top + area.top - box.top };
  });
  return withPage(project, page.id, () => withObjectsOf(page, objects));
}
