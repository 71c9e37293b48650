import { FabricObject } from 'fabric';
import type { StoredForm } from '#web/document/context';
import { resizeHolder, stretchPicture } from '#web/document/placement/placement';
import {
  type Background,
  type Clipart,
  type FilterRecord,
  type Overlay,
  type Photo,
  POINT,
} from '#web/document/project';
import type { Drawable } from '#web/photos/pictures/drawable';
import { hasHandles } from './chosen';

export type Pictured = Background | Photo | Clipart | Overlay;

/** Why a holder shows no picture. `coming`: the shop doesn't have the photo yet. */
export type Lack = 'failed' | 'missing' | 'coming';

interface ShownFrom {
  readonly name: string;
  readonly address: string;
  readonly filters?: readonly FilterRecord[];
}

/** A holder with its picture, mask, frame and border, in centimetres. All pictures on a page are shown this way. */
export class PictureBox extends FabricObject {
  static override type = 'PictureBox';
  declare record: Pictured;
  declare picture?: Drawable;
  declare mask?: Drawable;
  declare frame?: Drawable;
  declare lack?: Lack;
  /** Where the visible parts were loaded from, or are being loaded from. */
  declare shows: Partial<Record<'picture' | 'mask' | 'frame', ShownFrom>>;

  /** The form in which the project is stored and printed. */
  declare readonly form?: StoredForm;

  constructor(record: Pictured, form?: StoredForm) {
    super({ strokeWidth: 0, objectCaching: false });
    this.record = record;
    this.form = form;
    this.shows = {};
  }

  get drawables(): Drawable[] {
    return [this.picture, this.mask, this.frame].filter((each) => each !== undefined);
  }

  /** Whether the visible picture has another outline than its holder. */
  get isCutOut(): boolean {
    const { elementType } = this.record;
    return !!this.picture && (elementType === 'clipart' || elementType === 'overlay' || (!!this.mask && !this.frame));
  }

  override calcOCoords(): ReturnType<FabricObject['calcOCoords']> {
    return hasHandles(this) ? super.calcOCoords() : {};
  }

  /** Drawing a picture is faster than drawing a cached copy, unless it has to be cut to a mask. */
  override shouldCache(): boolean {
    return (this.ownCaching = !!this.mask && !!this.canvas);
  }

  override _render(context: CanvasRenderingContext2D): void {
    const { width, height } = this.getRenderedSize();
    context.scale(1 / this.scaleX, 1 / this.scaleY);
    drawPictured(context, this.resized(width, height), this);
  }

  /** The record in a new size. While a handle is dragged, this shows the result instead of a stretched picture. */
  resized(width: number, height: number): Pictured {
    const { record } = this;
    if (width === record.width && height === record.height) return record;
    return record.elementType === 'clipart'
      ? stretchPicture(record, width, height)
      : resizeHolder(record, width, height);
  }

  private getRenderedSize() {
    return { width: this.width * this.scaleX, height: this.height * this.scaleY };
  }
}

const EMPTY = '#dcdcdc';
const PLAIN = '#ffffff';

function drawPictured(context: CanvasRenderingContext2D, record: Pictured, box: PictureBox): void {
  const { width, height } = record;
  const [x, y] = [-width / 2, -height / 2];
  if (box.picture && box.mask) drawMasked(context, box.picture, box.mask, record, x, y);
  else if (box.picture) drawPicture(context, box.picture, record, x, y);
  else if (record.elementType === 'background' || record.elementType === 'image') {
    context.fillStyle = record.elementType === 'image' ? EMPTY : (record.fill ?? PLAIN);
    context.fillRect(x, y, width, height);
    if (record.elementType === 'image' && !record.currentImageName)
      drawInvitation(context, Math.min(width, height) / 4);
  }
  if (box.frame) context.drawImage(box.frame, x, y, width, height);
  if ('borderWidth' in record && record.borderWidth && record.stroke) {
    const line = (record.borderWidth + (record.hiddenBorder ?? 0)) * POINT;
    // Printing puts the border inside the photo in the simple form, and centres it on the photo's edge in the other.
    const inset = box.form === 'simple' ? line / 2 : 0;
    context.strokeStyle = record.stroke;
    context.lineWidth = line;
    context.lineJoin = record.roundCorners ? 'round' : 'miter';
    context.strokeRect(x + inset, y + inset, width - 2 * inset, height - 2 * inset);
  }
}

/** Draws a small landscape in the middle of an empty holder, to show that a photo can go there. */
function drawInvitation(context: CanvasRenderingContext2D, size: number): void {
  context.strokeStyle = '#9a9a9a';
  context.lineWidth = size / 12;
  context.lineCap = context.lineJoin = 'round';
  context.beginPath();
  context.roundRect(-size / 2, -size / 2, size, size, size / 6);
  context.moveTo(-size / 2, size / 4);
  context.lineTo(-size / 6, -size / 12);
  context.lineTo(size / 4, size / 2);
  context.moveTo(size / 8, size / 5);
  context.lineTo(size / 4, size / 12);
  context.lineTo(size / 2, size / 3);
  context.moveTo(size / 4, -size / 5);
  context.lineTo(size / 4, -size / 5);
  context.stroke();
}

/** Draws the part of a picture that its holder shows, including the picture's own quarter turns. */
function drawPicture(
  context: CanvasRenderingContext2D,
  picture: Drawable,
  record: Pictured,
  x: number,
  y: number,
): void {
  const { width, height, imageWidth = width, imageHeight = height, cropX = 0, cropY = 0, rotation = 0 } = record;
  const [left, right] = [cropX / imageWidth, (cropX + width) / imageWidth];
  const [top, bottom] = [cropY / imageHeight, (cropY + height) / imageHeight];
  const turns = (((Math.round(rotation / 90) % 4) + 4) % 4) as 0 | 1 | 2 | 3;
  // The corners of this part in the stored picture, before it is turned.
  const part = [
    [left, top, right, bottom],
    [top, 1 - right, bottom, 1 - left],
    [1 - right, 1 - bottom, 1 - left, 1 - top],
    [1 - bottom, left, 1 - top, right],
  ][turns]!;
  const source = [
    part[0]! * picture.width,
    part[1]! * picture.height,
    (part[2]! - part[0]!) * picture.width,
    (part[3]! - part[1]!) * picture.height,
  ] as const;
  if (!turns) return context.drawImage(picture, ...source, x, y, width, height);
  const [across, down] = turns % 2 ? [height, width] : [width, height];
  context.save();
  context.translate(x + width / 2, y + height / 2);
  context.rotate((turns * Math.PI) / 2);
  context.drawImage(picture, ...source, -across / 2, -down / 2, across, down);
  context.restore();
}

let scratch: CanvasRenderingContext2D | undefined;

/** Cuts a picture to its mask on a separate surface, in the resolution of the page. */
function drawMasked(
  context: CanvasRenderingContext2D,
  picture: Drawable,
  mask: Drawable,
  record: Pictured,
  x: number,
  y: number,
): void {
  const { a, b, c, d } = context.getTransform();
  const width = Math.max(1, Math.ceil(record.width * Math.hypot(a, b)));
  const height = Math.max(1, Math.ceil(record.height * Math.hypot(c, d)));
  scratch ??= document.createElement('canvas').getContext('2d')!;
  const { canvas } = scratch;
  if (canvas.width < width || canvas.height < height) {
    canvas.width = Math.max(canvas.width, width);
    canvas.height = Math.max(canvas.height, height);
  }
  scratch.setTransform(1, 0, 0, 1, 0, 0);
  scratch.clearRect(0, 0, width, height);
  scratch.setTransform(width / record.width, 0, 0, height / record.height, 0, 0);
  drawPicture(scratch, picture, record, 0, 0);
  scratch.globalCompositeOperation = 'destination-in';
  scratch.drawImage(mask, 0, 0, record.width, record.height);
  scratch.globalCompositeOperation = 'source-over';
  context.drawImage(canvas, 0, 0, width, height, x, y, record.width, record.height);
}
