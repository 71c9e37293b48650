import type { Page, Point } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** The place on the open page under the pointer, in centimetres. Undefined beside the page. */
export function pagePlace({ view, editor }: ProjectSession, event: MouseEvent): Point | undefined {
  const place = view.stage()?.under(event).place;
  const page = editor.page();
  const isOnPage = place && page && place.x >= 0 && place.y >= 0 && place.x <= page.width && place.y <= page.height;
  return isOnPage ? place : undefined;
}

/** The page under the pointer, and the place on it. This is the open page or one of the thumbnails. */
export function placeUnder(session: ProjectSession, event: MouseEvent): { page: Page; point: Point } | undefined {
  const { editor } = session;
  const tile = document.elementFromPoint(event.clientX, event.clientY)?.closest('[data-page]');
  const sheet = tile?.querySelector('.page-sheet');
  if (!sheet) {
    const [page, point] = [editor.page(), pagePlace(session, event)];
    return page && point && { page, point };
  }
  const id = tile!.getAttribute('data-page');
  const page = editor.project().pages.find((each) => each.id === id);
  const { left, top, right, bottom, width } = sheet.getBoundingClientRect();
  const scale = page ? page.width / width : 0;
  // The name and the button of a thumbnail count as a part of the page.
  const [x, y] = [Math.min(Math.max(event.clientX, left), right), Math.min(Math.max(event.clientY, top), bottom)];
  return page && { page, point: { x: (x - left) * scale, y: (y - top) * scale } };
}
