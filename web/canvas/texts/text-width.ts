let surface: CanvasRenderingContext2D | undefined;

/** The font size for measuring, large enough for widths that are then scaled to any size. */
const SIZE = 100;

/** The width of a text in a font, relative to its font size. */
export function textWidth(text: string, face: string): number {
  surface ??= document.createElement('canvas').getContext('2d')!;
  surface.font = `${SIZE}px "${face}"`;
  return surface.measureText(text).width / SIZE;
}
