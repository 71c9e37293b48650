import { type FabricObject, Point, type TPointerEventInfo, util } from 'fabric';
import type { Photo } from '#web/document/project';
import { PictureBox } from '../objects/picture-box';
import type { EditorPolicy } from '../policy';
import { panBy } from './handles';
import type { PageCanvas } from './page-canvas';

export interface Presses {
  photoOf(box: PictureBox): Photo;
  picked(photo: Photo, at: Point): void;
  panned(): void;
  /** Called when the customer takes hold of an object, and when the customer lets go. */
  hold(inHand: boolean): void;
}

/** Dragging a holder moves it within this distance from its edge, and moves its photo further inside. */
const EDGE_PX = 12;
/** A press of this length picks up a photo. With a finger, it also opens the menu. */
export const LONG_PRESS_MS = 500;
/** A press may move by this much, because fingers are never quite still. */
const STILL_PX = 8;

/** A photo that the customer is moving within its holder. */
interface Panning {
  readonly box: PictureBox;
  readonly before: PictureBox['record'];
  readonly locked: boolean;
  last: Point;
  moved: boolean;
}

/**
 * Adds the gestures that the canvas library lacks: moving a photo within its holder by dragging it anywhere inside, and
 * picking up a photo by a long press. Returns a function that stops watching.
 */
export function watchPresses(canvas: PageCanvas, policy: EditorPolicy, presses: Presses): () => void {
  let panning: Panning | undefined;
  let waiting: { timer: ReturnType<typeof setTimeout>; at: Point } | undefined;

  const stopWaiting = () => {
    clearTimeout(waiting?.timer);
    waiting = undefined;
  };

  const down = ({ target, e, viewportPoint, scenePoint }: TPointerEventInfo) => {
    stopWaiting();
    const first = !('button' in e) || e.button === 0;
    if (!first || !(target instanceof PictureBox) || !target.picture || canvas.getActiveObjects().length > 1) return;
    const onHandle = !!target.findControl(viewportPoint, e.type.startsWith('touch'));
    if (onHandle) return;
    if (policy.photoPan === 'inside' && isInside(target, scenePoint, EDGE_PX / canvas.getZoom())) {
      panning = { box: target, before: target.record, last: scenePoint, moved: false, locked: target.lockMovementX };
      // The holder itself stays where it is.
      target.set({ lockMovementX: true, lockMovementY: true });
      presses.hold(true);
    }
    if (target.record.elementType !== 'image') return;
    const timer = setTimeout(() => pickUp(target, viewportPoint), LONG_PRESS_MS);
    waiting = { timer, at: viewportPoint };
  };

  const endPanning = () => {
    const locked = panning?.locked;
    panning?.box.set({ lockMovementX: locked, lockMovementY: locked });
    panning = undefined;
    canvas.isHolding = false;
  };

  const pickUp = (box: PictureBox, at: Point) => {
    waiting = undefined;
    // An unsteady finger may have moved the picture a little by now.
    if (panning?.moved) box.set({ record: panning.before, dirty: true });
    endPanning();
    canvas.requestRenderAll();
    // Cancels whatever the press had begun. The object stays where it was.
    canvas._currentTransform = null;
    presses.hold(false);
    const { left, top } = canvas.upperCanvasEl.getBoundingClientRect();
    presses.picked(presses.photoOf(box), at.add(new Point(left, top)));
  };

  const move = ({ viewportPoint, scenePoint }: TPointerEventInfo) => {
    if (waiting && viewportPoint.distanceFrom(waiting.at) > STILL_PX) stopWaiting();
    if (!panning) return;
    panBy(panning.box, scenePoint.subtract(panning.last));
    panning.last = scenePoint;
    panning.moved = canvas.isHolding = true;
    canvas.requestRenderAll();
  };

  const up = () => {
    stopWaiting();
    if (panning?.moved) presses.panned();
    endPanning();
  };

  const endings = [
    canvas.on('mouse:down:before', down),
    canvas.on('mouse:move', move),
    canvas.on('mouse:up:before', up),
  ];
  return () => {
    stopWaiting();
    for (const end of endings) end();
  };
}

function isInside(box: FabricObject, point: Point, edge: number): boolean {
  const own = point.subtract(box.getCenterPoint()).rotate(util.degreesToRadians(360 - box.angle));
  return Math.abs(own.x) < box.width / 2 - edge && Math.abs(own.y) < box.height / 2 - edge;
}
