import { withPage } from '#web/document/changes';
import { type PageObject, SPINE_TEXT } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { selectedObjects } from './rights';

export type Direction = 'forward' | 'front' | 'backward' | 'back';

/**
 * Whether an object can be moved up or down in the stack. Backgrounds always stay at the bottom, and the text on a
 * spine at the top.
 */
export const hasDepth = ({ elementType, name }: PageObject): boolean =>
  elementType !== 'background' && name !== SPINE_TEXT;

/** The objects of a page in a new order, lowest first. Several moved objects keep their order. */
export function restacked(
  objects: readonly PageObject[],
  ids: readonly string[],
  direction: Direction,
): readonly PageObject[] {
  const isMoved = ({ elementId }: PageObject) => ids.includes(elementId);
  const stack = objects.filter(hasDepth);
  const [moved, others] = [stack.filter(isMoved), stack.filter((object) => !isMoved(object))];
  if (direction === 'front') return inPlaces(objects, [...others, ...moved]);
  if (direction === 'back') return inPlaces(objects, [...moved, ...others]);
  const upwards = direction === 'forward';
  const order = upwards ? stack.toReversed() : [...stack];
  for (let place = 1; place < order.length; place++) {
    const [before, object] = [order[place - 1]!, order[place]!];
    if (isMoved(object) && !isMoved(before)) [order[place - 1], order[place]] = [object, before];
  }
  return inPlaces(objects, upwards ? order.toReversed() : order);
}

/** Puts the movable objects in their new order into the places that they had before. */
function inPlaces(objects: readonly PageObject[], order: readonly PageObject[]): readonly PageObject[] {
  const next = order.values();
  const anew = objects.map((object) => (hasDepth(object) ? next.next().value! : object));
  return anew.every((object, index) => object === objects[index]) ? objects : anew;
}

export function restack(session: ProjectSession, direction: Direction): void {
  const { editor, view } = session;
  editor.settle();
  const ids = selectedObjects(session).map(({ elementId }) => elementId);
  editor.change('object_depth', (project) =>
    withPage(project, view.page(), (each) => {
      const objects = restacked(each.objects, ids, direction);
      return objects === each.objects ? each : { ...each, objects };
    }),
  );
}
