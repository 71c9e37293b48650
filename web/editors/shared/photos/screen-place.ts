import type { Point } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** The place on the open page under the pointer, in centimetres; nothing beside the page. */
export function pagePlace({ stage, editor }: ProjectSession, event: MouseEvent): Point | undefined {
  const place = stage()?.under(event).place;
  const page = editor.page();
  const isOnPage = place && page && place.x >= 0 && place.y >= 0 && place.x <= page.width && place.y <= page.height;
  return isOnPage ? place : undefined;
}
