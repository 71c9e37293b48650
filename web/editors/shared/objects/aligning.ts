import { withObjects } from '#web/document/changes';
import type { ProductInfo, ProjectContext } from '#web/document/context';
import { spineOf } from '#web/document/pages/spine';
import { boundsOf } from '#web/document/placement/bounds';
import { bleedOf, hasHalves } from '#web/document/product-rules';
import { type Box, isContentLocked, isLocked, type Page, type PageObject, type Project } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { mayUse, selectedObjects } from './rights';

export type Alignment = 'left' | 'ha' | 'right' | 'top' | 'va' | 'bottom';

/**
 * The areas to which objects are aligned: `edges` for their outer edges, and `seen`, which remains after trimming, for
 * their centre.
 */
interface Frame {
  readonly edges: Box;
  readonly seen: Box;
}

/**
 * The least distance in centimetres between texts and the outer edges of a page. Covers need more, because their edges
 * are folded in.
 */
const TEXT_MARGIN = { page: 0.5, spread: 0.5, cover: 1.9 };

/** The distance from the outer edges of a page at which nothing of an object is cut off. Photos may fill the edges. */
function marginOf({ elementType }: PageObject, page: Page, bleed: number, product: ProductInfo): number {
  if (elementType === 'text') return Math.max(bleed, TEXT_MARGIN[hasHalves(page, product) ? page.kind : 'page']);
  return elementType === 'clipart' ? bleed : 0;
}

/** The page of an object, or the half of the page on which the centre of the object lies. */
export function frameFor(object: PageObject, page: Page, project: Project, { product }: ProjectContext): Frame {
  const { left, width } = boundsOf(object);
  const whole = { left: 0, top: 0, width: page.width, height: page.height };
  const bleed = bleedOf(page, project, product);
  const margin = marginOf(object, page, bleed, product);
  const [top, height] = [margin, page.height - 2 * margin];
  if (!hasHalves(page, product))
    return { edges: { left: margin, top, width: page.width - 2 * margin, height }, seen: whole };
  const spine = page.kind === 'cover' ? spineOf(page, project, product).width : 0;
  const half = (page.width - spine) / 2;
  const isRight = left + width / 2 >= page.width / 2;
  const start = isRight ? page.width - half : 0;
  return {
    edges: { left: isRight ? start : margin, top, width: half - margin, height },
    seen: { left: isRight ? start : bleed, top: 0, width: half - bleed, height: page.height },
  };
}

/** Moves an object so that its outline, at any angle, is aligned to a frame or another object. */
export function aligned(object: PageObject, alignment: Alignment, { edges, seen }: Frame): PageObject {
  const box = boundsOf(object);
  const place: Record<Alignment, number> = {
    left: edges.left,
    ha: seen.left + (seen.width - box.width) / 2,
    right: edges.left + edges.width - box.width,
    top: edges.top,
    va: seen.top + (seen.height - box.height) / 2,
    bottom: edges.top + edges.height - box.height,
  };
  const isAcross = alignment === 'left' || alignment === 'ha' || alignment === 'right';
  const way = place[alignment] - (isAcross ? box.left : box.top);
  if (Math.abs(way) < 1e-6) return object;
  return isAcross ? { ...object, left: object.left + way } : { ...object, top: object.top + way };
}

/** The selected objects that may be aligned. Objects that cover the whole page can't be. */
export const movable = (session: ProjectSession): readonly PageObject[] =>
  selectedObjects(session).filter((object) => mayUse(session, object, 'align'));

/** Aligns the selected object to its page, or several objects to the one that was selected first. */
export function alignSelected(session: ProjectSession, alignment: Alignment): void {
  const { editor, toasts } = session;
  editor.settle();
  const selected = movable(session);
  const [first, ...others] = selected;
  const page = editor.page();
  if (!first || !page) return;
  if (selected.some(isContentLocked)) return toasts.info('toaster.toast_object_content_locked');
  const moved = others.length ? others : [first];
  if (moved.every(isLocked)) return toasts.info('toaster.need_to_unlock_it_first');
  const anchor = boundsOf(first);
  const ids = moved.filter((object) => !isLocked(object)).map(({ elementId }) => elementId);
  editor.change('object_align', (project) =>
    withObjects(project, ids, (object) =>
      aligned(
        object,
        alignment,
        others.length ? { edges: anchor, seen: anchor } : frameFor(object, page, project, editor.context()),
      ),
    ),
  );
}

/** Distributes objects evenly along an axis, in their present order. The first and the last one stay. */
export function spaced(objects: readonly PageObject[], axis: 'x' | 'y'): readonly PageObject[] {
  const [start, size] = axis === 'x' ? (['left', 'width'] as const) : (['top', 'height'] as const);
  const boxes = new Map(objects.map((object) => [object, boundsOf(object)]));
  const row = objects.toSorted((one, other) => boxes.get(one)![start] - boxes.get(other)![start]);
  const ends = row.map((object) => boxes.get(object)![start] + boxes.get(object)![size]);
  const taken = row.reduce((sum, object) => sum + boxes.get(object)![size], 0);
  const first = row[0] ? boxes.get(row[0])![start] : 0;
  const gap = (Math.max(...ends) - first - taken) / (row.length - 1);
  let next = first;
  return row.map((object, index) => {
    const way = next - boxes.get(object)![start];
    next += boxes.get(object)![size] + gap;
    const stays = !index || index === row.length - 1 || Math.abs(way) < 1e-6;
    return stays ? object : { ...object, [start]: object[start] + way };
  });
}

/** Distributes the selected objects evenly. Does nothing if one of them is locked. */
export function spaceSelected(session: ProjectSession, axis: 'x' | 'y'): void {
  const { editor, toasts } = session;
  editor.settle();
  const selected = movable(session);
  if (selected.length < 3) return;
  if (selected.some(isLocked)) return toasts.info('toaster.need_to_unlock_it_first');
  const placed = new Map(spaced(selected, axis).map((object) => [object.elementId, object]));
  editor.change('object_align', (project) =>
    withObjects(project, [...placed.keys()], ({ elementId }) => placed.get(elementId)),
  );
}
