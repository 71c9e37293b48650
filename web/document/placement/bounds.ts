import { Box } from '../project';

/** The upright box around an object that may be turned. */
export function boundsOf({ left, top, width, height, angle }: Box & { readonly angle: number }): Box {
  if (!angle) return { left, top, width, height };
  const radians = (angle * Math.PI) / 180;
  const [sin, cos] = [Math.abs(Math.sin(radians)), Math.abs(Math.cos(radians))];
  const [across, down] = [width * cos + height * sin, width * sin + height * cos];
  return { left: left + (width - across) / 2, top: top + (height - down) / 2, width: across, height: down };
}
