let surface: CanvasRenderingContext2D | undefined;

/** The size of type that is measured: enough for widths that suit any size. */
const SIZE = 100;

/** How wide a text is in a face, in sizes of its type. */
export function textWidth(text: string, face: string): number {
  surface ??= document.createElement('canvas').getContext('2d')!;
  surface.font = `${SIZE}px "${face}"`;
  return surface.measureText(text).width / SIZE;
}
