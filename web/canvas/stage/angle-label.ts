/*
 * Paints a small angle label over the canvas after each render. Three handlers share it: turning
 * sets it, rendering draws it and releasing the pointer clears it.
 */
import type { Point } from '#web/document/project';
import type { PageCanvas } from './page-canvas';

const [WIDTH, HEIGHT, ASIDE] = [40, 22, 40];

/** Shows the angle of an object beside the pointer while the customer turns it. */
export function showAngle(canvas: PageCanvas): void {
  let label: { readonly text: string; readonly at: Point } | undefined;
  canvas.on({
    'object:rotating': ({ target, e }) => {
      // Rounds before taking the remainder, so 359.7 shows as 0° and not as 360°.
      label = { text: `${Math.round(target.angle) % 360}°`, at: canvas.getViewportPoint(e) };
    },
    'mouse:up': () => {
      // Without another render, the label painted last would stay on the canvas.
      if (label) canvas.requestRenderAll();
      label = undefined;
    },
    'after:render': ({ ctx }) => label && draw(ctx, label.text, label.at, canvas),
  });
}

function draw(surface: CanvasRenderingContext2D, text: string, at: Point, { width, height }: PageCanvas): void {
  // Keeps the label inside the canvas: at a width of 300, a pointer at 280 would put it at 320, so
  // it stands at 260.
  const left = Math.max(0, Math.min(at.x + ASIDE, width - WIDTH));
  const top = Math.max(0, Math.min(at.y, height - HEIGHT));
  surface.save();
  surface.fillStyle = 'rgb(37 38 39 / 0.9)';
  surface.beginPath();
  surface.roundRect(left, top, WIDTH, HEIGHT, 5);
  surface.fill();
  surface.fillStyle = '#ffffff';
  surface.font = '500 13px sans-serif';
  surface.textAlign = 'center';
  surface.textBaseline = 'middle';
  surface.fillText(text, left + WIDTH / 2, top + HEIGHT / 2 + 1);
  surface.restore();
}
