import type { ProjectSession } from '../project-session';

/** From the whole page to this many times its size. */
export const zoomMost = 4;
export const zoomStep = 1.25;

/** Shows the page larger or smaller. What lies under the pointer stays there, or else the middle. */
export function zoomBy(
  { zoom, stage }: ProjectSession,
  factor: number,
  at?: { clientX: number; clientY: number },
): void {
  const wanted = Math.min(Math.max(zoom() * factor, 1), zoomMost);
  // Steps up and down don't quite meet.
  const next = wanted < 1.001 ? 1 : wanted;
  if (next === zoom()) return;
  if (at) stage()?.lookAt(next, at);
  zoom.set(next);
}
