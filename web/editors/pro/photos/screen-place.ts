import type { ProSession } from '../pro-session';
import type { Point } from './placing';

/** The place on the open page that lies under a point of the window, in centimetres; nothing beside the page. */
export function pagePlace({ stage, editor }: ProSession, { clientX, clientY }: MouseEvent): Point | undefined {
  const shown = stage();
  const page = editor.page();
  if (!shown || !page) return undefined;
  const canvas = shown.canvas.upperCanvasEl.getBoundingClientRect();
  const { left, top, width } = shown.pageBox;
  const zoom = width / page.width;
  const [x, y] = [(clientX - canvas.left - left) / zoom, (clientY - canvas.top - top) / zoom];
  return x >= 0 && y >= 0 && x <= page.width && y <= page.height ? { x, y } : undefined;
}
