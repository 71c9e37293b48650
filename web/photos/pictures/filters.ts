import { Canvas2dFilterBackend, filters as kinds } from 'fabric';
import type { FilterRecord } from '#web/document/project';
import type { Drawable } from './drawable';

// Filters run only once for each picture and size. A graphics card would gain little, and its backend would take half a
// second on computers without one.
const backend = new Canvas2dFilterBackend();

/** Returns a copy of the picture with its filters applied, so that they don't run each time it is drawn. */
export function filtered(picture: Drawable, records: readonly FilterRecord[]): Drawable {
  const target = document.createElement('canvas');
  target.width = picture.width;
  target.height = picture.height;
  const context = target.getContext('2d', { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0);
  const blur = records.find(({ type }) => type === 'Blur');
  if (blur) {
    // The browser's blur is ten times as fast as that of the canvas library.
    const radius = Number(blur.value ?? 0) * BLUR_REACH * Math.min(picture.width, picture.height);
    const margin = Math.ceil(3 * radius);
    context.filter = `blur(${radius}px)`;
    context.drawImage(withMirroredRim(picture, margin), -margin, -margin);
    context.filter = 'none';
  }
  const chain = records.flatMap((record) => filterOf(record) ?? []);
  if (chain.length) backend.applyFilters(chain, target, target.width, target.height, target);
  return target;
}

/** The picture with a mirrored continuation around it. Without one, a blurred picture fades towards its edges. */
function withMirroredRim(picture: Drawable, margin: number): HTMLCanvasElement {
  const { width, height } = picture;
  const larger = document.createElement('canvas');
  larger.width = width + 2 * margin;
  larger.height = height + 2 * margin;
  const context = larger.getContext('2d')!;
  for (const across of [-1, 0, 1])
    for (const down of [-1, 0, 1]) {
      const [left, top] = [margin + (across > 0 ? 2 * width : 0), margin + (down > 0 ? 2 * height : 0)];
      context.setTransform(across ? -1 : 1, 0, 0, down ? -1 : 1, left, top);
      context.drawImage(picture, 0, 0);
    }
  return larger;
}

/** Reach of the strongest blur, as a fraction of the picture's shorter side. */
const BLUR_REACH = 0.05;

function filterOf({ type, value }: FilterRecord) {
  const amount = Number(value ?? 0);
  switch (type) {
    case 'Grayscale':
      return new kinds.Grayscale();
    case 'Sepia':
      return new kinds.Sepia();
    case 'Brightness':
      return new kinds.Brightness({ brightness: amount });
    case 'Contrast':
      return new kinds.Contrast({ contrast: amount });
    case 'Convolute':
      return new kinds.Convolute({ matrix: matrixOf(value) });
    case 'Blur':
      return undefined;
  }
}

function matrixOf(value: FilterRecord['value']): number[] {
  const matrix = String(value ?? '')
    .split(/[^\d.-]+/)
    .filter(Boolean)
    .map(Number);
  // Anything but a square matrix has no effect.
  return matrix.length === 9 || matrix.length === 25 ? matrix : [0, 0, 0, 0, 1, 0, 0, 0, 0];
}
