import {
  Control,
  controlsUtils,
  type FabricObject,
  Point,
  Textbox,
  type TPointerEvent,
  type Transform,
  util,
} from 'fabric';
import type { ProductInfo } from '#web/document/context';
import { pannedBy } from '#web/document/placement/placement';
import { isContentLocked, type PageObject, SPINE_TEXT } from '#web/document/project';
import { PictureBox } from '../objects/picture-box';
import type { EditorPolicy } from '../policy';
import { isBoxed } from '../texts/text-box';

export interface HandleLook {
  readonly colour: string;
}

const boxControls = controlsUtils.createObjectDefaultControls();
const textControls = controlsUtils.createTextboxDefaultControls();
const corners = { tl: boxControls.tl, tr: boxControls.tr, bl: boxControls.bl, br: boxControls.br };

/** Draws side handles as bars along the edge, so that they don't look like corner handles. */
const side = (control: Control) =>
  Object.assign(control, {
    render(surface: CanvasRenderingContext2D, left: number, top: number, _override: unknown, object: FabricObject) {
      const along = control.x === 0 ? 0 : Math.PI / 2;
      surface.save();
      surface.translate(left, top);
      surface.rotate(util.degreesToRadians(object.getTotalAngle()) + along);
      surface.lineCap = 'round';
      for (const [colour, width] of [
        [object.cornerStrokeColor, 8],
        ['#ffffff', 4],
      ] as const) {
        surface.strokeStyle = colour;
        surface.lineWidth = width;
        surface.beginPath();
        surface.moveTo(-7, 0);
        surface.lineTo(7, 0);
        surface.stroke();
      }
      surface.restore();
    },
  });

function edge(x: number, y: number) {
  return { x, y, actionName: 'resizing', cursorStyleHandler: controlsUtils.scaleSkewCursorStyleHandler };
}

const sides = {
  ml: side(boxControls.ml),
  mr: side(boxControls.mr),
  mt: side(boxControls.mt),
  mb: side(boxControls.mb),
};
const textSides = { ml: side(textControls.ml), mr: side(textControls.mr) };
/** Handles that resize the box of a text, but not its font. */
const boxSides = {
  ...textSides,
  mt: side(new Control({ ...edge(0, -0.5), actionHandler: controlsUtils.changeHeight })),
  mb: side(new Control({ ...edge(0, 0.5), actionHandler: controlsUtils.changeHeight })),
};

/** Moves a picture within its holder, which may have been turned or mirrored since its record was made. */
export function panBy(box: PictureBox, way: Point): void {
  box.record = pannedBy(box.record, way, box);
  box.set('dirty', true);
}

function pan(_event: TPointerEvent, transform: Transform, x: number, y: number): boolean {
  const box = transform.target;
  if (!(box instanceof PictureBox) || !box.picture) return false;
  panBy(box, new Point(x - transform.lastX, y - transform.lastY));
  transform.lastX = x;
  transform.lastY = y;
  return true;
}

/** Four arrows on a white disc. */
const hand = {
  sizeX: 36,
  sizeY: 36,
  touchSizeX: 48,
  touchSizeY: 48,
  render(surface: CanvasRenderingContext2D, left: number, top: number) {
    surface.save();
    surface.translate(left, top);
    surface.fillStyle = 'rgb(255 255 255 / 0.92)';
    surface.beginPath();
    surface.arc(0, 0, 17, 0, 2 * Math.PI);
    surface.fill();
    surface.strokeStyle = '#1c1c1c';
    surface.lineWidth = 1.75;
    surface.lineCap = surface.lineJoin = 'round';
    surface.beginPath();
    for (let quarter = 0; quarter < 4; quarter++) {
      surface.moveTo(0, 0);
      surface.lineTo(0, -9);
      surface.moveTo(-3, -6);
      surface.lineTo(0, -9);
      surface.lineTo(3, -6);
      surface.rotate(Math.PI / 2);
    }
    surface.stroke();
    surface.restore();
  },
};

const panHandle = new Control({ ...hand, x: 0, y: 0, actionName: 'pan', cursorStyle: 'grab', actionHandler: pan });

/** Stands on the upper edge and has a rim that sets it off from light photos. */
const moveHandle = new Control({
  ...hand,
  x: 0,
  y: -0.5,
  actionName: 'drag',
  cursorStyle: 'move',
  actionHandler: controlsUtils.dragHandler,
  render(surface, left, top, _style, object) {
    hand.render(surface, left, top);
    surface.save();
    surface.strokeStyle = object.borderColor;
    surface.lineWidth = object.borderScaleFactor;
    surface.beginPath();
    surface.arc(left, top, 17, 0, 2 * Math.PI);
    surface.stroke();
    surface.restore();
  },
});

/** Distance of the turn handle from its object, and height of the editor's toolbar at the top, in pixels. */
const [DISTANCE, TOOLBAR] = [40, 62];

/** Stands above its object, or inside it if the toolbar would cover the handle. */
const turnHandle: Control = new Control({
  x: 0,
  y: -0.5,
  actionName: 'rotate',
  actionHandler: controlsUtils.rotationWithSnapping,
  cursorStyleHandler: controlsUtils.rotationStyleHandler,
  positionHandler({ y: height }, matrix) {
    const above = new Point(0, -height / 2 - DISTANCE).transform(matrix);
    return above.y < TOOLBAR ? new Point(0, DISTANCE - height / 2).transform(matrix) : above;
  },
  render(surface, left, top, style, object) {
    const [start, end] = object.getCoords();
    const edge = start!.midPointFrom(end!).transform(object.getViewportTransform());
    surface.save();
    surface.strokeStyle = object.borderColor;
    surface.lineWidth = object.borderScaleFactor;
    surface.beginPath();
    surface.moveTo(left, top);
    surface.lineTo(edge.x, edge.y);
    surface.stroke();
    surface.restore();
    Control.prototype.render.call(turnHandle, surface, left, top, style, object);
  },
});

const resizing = { picture: { ...corners, ...sides }, text: { ...corners, ...textSides }, box: boxSides };
type Kind = keyof typeof resizing;
const sets = new Map<string, Record<string, Control>>();

/** Returns the same handles for all objects of a kind. The canvas library reads them at every pointer move. */
function controlsFor(kind: Kind, has: Readonly<Record<'resize' | 'turn' | 'pan' | 'move', boolean>>) {
  const key = `${kind} ${Object.values(has).join(' ')}`;
  let controls = sets.get(key);
  if (!controls) {
    controls = {
      ...(has.resize ? resizing[kind] : {}),
      ...(has.turn ? { mtr: turnHandle } : {}),
      ...(has.pan ? { pan: panHandle } : {}),
      // Takes the place of the handle on the upper side.
      ...(has.move ? { mt: moveHandle } : {}),
    };
    sets.set(key, controls);
  }
  return controls;
}

/** What was last applied to each object. Applying it again would take longer than the rest of an update. */
const applied = new WeakMap<FabricObject, string>();

/** Tells the canvas library what the customer may do to an object by hand. */
export function applyHandling(
  object: FabricObject,
  record: PageObject,
  policy: EditorPolicy,
  product: ProductInfo,
  look: HandleLook,
): void {
  const { select, move, resize, turn } = policy.handling(record, product);
  // On some products, photos can't be moved within their holders.
  const mayPan = record.elementType !== 'image' || product.settings['PH_pan'] !== false;
  const kind = record.elementType !== 'text' ? 'picture' : isBoxed(record) ? 'box' : 'text';
  const fixedContent = isContentLocked(record);
  const filled = 'currentImageName' in record && !!record.currentImageName && record.elementType !== 'clipart';
  const pans = policy.photoPan === 'handle' && filled && !fixedContent && mayPan;
  const hasMoveHandle = !!policy.moveHandle && move === 'edge' && filled;
  const key = [select, move, resize, turn, kind, fixedContent, pans, hasMoveHandle].join();
  if (applied.get(object) === key) return;
  applied.set(object, key);

  const isDesign = record.elementType === 'background' || record.elementType === 'overlay';
  object.set({
    // A press on a background begins a selection frame. A click selects the background.
    selectable: select && !isDesign,
    evented: select,
    lockMovementX: !move,
    lockMovementY: !move,
    lockScalingX: !resize,
    lockScalingY: !resize,
    lockRotation: !turn,
    hoverCursor: move ? 'move' : 'default',
  });
  // The text of a spine is read from the side, so it is typed in a field instead.
  const isTypedHere = policy.typing === 'page' && !fixedContent && record.name !== SPINE_TEXT;
  if (object instanceof Textbox) object.editable = isTypedHere;
  object.controls = controlsFor(kind, { resize, turn, pan: pans, move: hasMoveHandle });
  applyLook(object, look);
}

/** Draws the selection frame with a white rim, so that it is visible on dark covers, too. */
function strokeOnAnyGround(this: FabricObject, surface: CanvasRenderingContext2D, { x, y }: Point): void {
  const { lineWidth, strokeStyle } = surface;
  surface.lineWidth = 2 * lineWidth;
  surface.strokeStyle = '#ffffff';
  surface.strokeRect(-x / 2, -y / 2, x, y);
  Object.assign(surface, { lineWidth, strokeStyle });
  surface.strokeRect(-x / 2, -y / 2, x, y);
}

/** Gives an object white round handles and a frame in the selection colour. */
export function applyLook(object: FabricObject, { colour }: HandleLook): void {
  object.strokeBorders = strokeOnAnyGround;
  object.set({
    snapThreshold: 5,
    lockScalingFlip: true,
    borderColor: colour,
    borderScaleFactor: 2,
    cornerColor: '#ffffff',
    cornerStrokeColor: colour,
    cornerStyle: 'circle',
    cornerSize: 11,
    touchCornerSize: 32,
    transparentCorners: false,
    // The frame's rim would hide the accents of the first line.
    padding: object instanceof Textbox ? 4 : 0,
  });
}
