/*
 * Resizes and turns the selected objects in small steps for the keyboard. Whether the selection
 * permits this is answered by canBeHandled alone; the two changing functions don't check it, so
 * ask it first.
 */
import { withObjects } from '#web/document/changes';
import { resizeHolder, scaled } from '#web/document/placement/placement';
import { isLocked, type PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { STEP } from './nudging';
import { selectedObjects } from './rights';

/** Angle in degrees by which a key turns an object. */
const TURN = 1;
/**
 * Smallest width and height, in centimetres, that a resize step asks for.
 */
const LEAST = 0.5;

export const canBeHandled = (session: ProjectSession, way: 'resize' | 'turn'): boolean => {
  const selected = selectedObjects(session);
  // The length check is needed because every is true for an empty selection.
  return selected.length > 0 && selected.every((each) => !isLocked(each) && session.editor.handling(each)[way]);
};

/** Resizes the selected objects a little around their centres. All changes while a key is held are one step. */
export function resizeSelected({ editor }: ProjectSession, across: number, down: number, press?: object): void {
  editor.change(
    'object_scale',
    (project) =>
      withObjects(project, editor.selection(), (object) => {
        const size = sized(object, across * STEP, down * STEP);
        const [left, top] = [object.width - size.width, object.height - size.height];
        // Half of the difference goes to each side. Widening from 4 to 4.1 at left 10 gives 10 -
        // 0.05 = 9.95, so the centre stays at 12.
        return { ...size, left: object.left + left / 2, top: object.top + top / 2 };
      }),
    press,
  );
}

function sized(object: PageObject, wider: number, higher: number): PageObject {
  const [width, height] = [Math.max(LEAST, object.width + wider), Math.max(LEAST, object.height + higher)];
  if (object.elementType === 'image') return resizeHolder(object, width, height);
  if (object.elementType !== 'clipart') return { ...object, width, height };
  // Stickers keep their aspect ratio.
  const scale = wider ? width / object.width : height / object.height;
  // The width decides if it changes, otherwise the height. A 4 by 2 sticker widened by 0.1 gets
  // the scale 1.025 and becomes 4.1 by 2.05.
  return scaled(object, scale, { width: object.width * scale, height: object.height * scale });
}

export function turnSelected({ editor }: ProjectSession, way: 1 | -1, press?: object): void {
  // Adding 360 keeps the remainder from going negative: one step back from 0 gives 359, and one
  // step on from 359 gives 0.
  const turned = (object: PageObject) => ({ ...object, angle: (object.angle + way * TURN + 360) % 360 });
  editor.change('object_rotate', (project) => withObjects(project, editor.selection(), turned), press);
}
