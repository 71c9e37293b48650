import type { ProjectSession } from '../project-session';

/** Maximum zoom. 1 shows the whole page. */
export const maxPageZoom = 4;
export const zoomStep = 1.25;

/** Zooms the page. The point under the pointer stays in place, or else the centre. */
export function zoomBy({ view }: ProjectSession, factor: number, at?: { clientX: number; clientY: number }): void {
  const wanted = Math.min(Math.max(view.zoom() * factor, 1), maxPageZoom);
  // Zooming in and out again doesn't return to exactly 1.
  const next = wanted < 1.001 ? 1 : wanted;
  if (next === view.zoom()) return;
  if (at) view.stage()?.zoomTo(next, at);
  view.zoom.set(next);
}
