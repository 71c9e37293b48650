import { printQuality, storedSize } from '#web/document/placement/resolution';
import type { Editor } from '../editor';
import type { Lack, PictureBox } from '../objects/picture-box';

type Mark = 'limit' | 'bad' | Lack;

/** Why a holder has a mark: its picture is missing or hasn't arrived yet, or it will print badly. */
function markOf(box: PictureBox, editor: Editor): Mark | undefined {
  if (box.lack || editor.policy.ignoresQuality) return box.lack;
  const context = editor.context();
  const source = storedSize(box.record, context);
  const quality = source ? printQuality(box.record, source, context.product) : 'good';
  return quality === 'good' ? undefined : quality;
}

/** The radius of a mark in pixels. Marks have the same size on every page. */
const RADIUS = 11;
const colours: Record<Mark, readonly [ground: string, sign: string]> = {
  limit: ['#f0b429', '#1c1c1c'],
  bad: ['#d9362b', '#ffffff'],
  failed: ['#d9362b', '#ffffff'],
  missing: ['#d9362b', '#ffffff'],
  coming: ['#5c5c5c', '#ffffff'],
};

/** Draws a round sign on the page, in the lower right corner of each holder that needs the customer's attention. */
export function drawHolderSigns(
  boxes: readonly PictureBox[],
  editor: Editor,
  surface: CanvasRenderingContext2D,
  pixelsPerCm: number,
): void {
  const { width, height } = editor.page() ?? { width: 0, height: 0 };
  const edge = (RADIUS * 1.3) / pixelsPerCm;
  const within = (place: number, side: number) => Math.max(edge, Math.min(place, side - edge)) * pixelsPerCm;
  for (const box of boxes) {
    const mark = markOf(box, editor);
    if (!mark) continue;
    const corner = box.getCoords()[2]!;
    const inward = box.getCenterPoint().subtract(corner);
    const far = Math.hypot(inward.x, inward.y) || 1;
    const way = (RADIUS * 1.9) / pixelsPerCm / far;
    surface.save();
    surface.translate(within(corner.x + inward.x * way, width), within(corner.y + inward.y * way, height));
    drawSign(surface, mark);
    surface.restore();
  }
}

function drawSign(surface: CanvasRenderingContext2D, mark: Mark): void {
  const [ground, sign] = colours[mark];
  surface.fillStyle = ground;
  surface.strokeStyle = '#ffffff';
  surface.lineWidth = 1.5;
  surface.beginPath();
  surface.arc(0, 0, RADIUS, 0, 2 * Math.PI);
  surface.fill();
  surface.stroke();
  surface.strokeStyle = sign;
  surface.lineCap = surface.lineJoin = 'round';
  surface.beginPath();
  if (mark === 'limit' || mark === 'bad') {
    surface.moveTo(0, -6);
    surface.lineTo(6, 4.5);
    surface.lineTo(-6, 4.5);
    surface.closePath();
    surface.moveTo(0, -2);
    surface.lineTo(0, 1);
    surface.moveTo(0, 2.8);
    surface.lineTo(0, 3);
  } else if (mark === 'coming') {
    // An arrow up: the photo is on its way.
    surface.moveTo(0, 5.5);
    surface.lineTo(0, -5.5);
    surface.moveTo(-4, -1.5);
    surface.lineTo(0, -5.5);
    surface.lineTo(4, -1.5);
  } else {
    // A photo crossed out.
    surface.rect(-5, -4, 10, 8);
    surface.moveTo(-6.5, 6.5);
    surface.lineTo(6.5, -6.5);
  }
  surface.stroke();
}
