import { areaOf } from '#web/document/layout/page-side';
import { isOnSide } from '#web/document/layout/sides';
import { newId } from '#web/document/new-id';
import { boundsOf, moveInto, ontoPage } from '#web/document/placement/bounds';
import { resizeHolder } from '#web/document/placement/placement';
import type { Page, PageObject, Point, Text } from '#web/document/project';
import { newBackground, newOverlay, stickerName } from '#web/document/templates';
import type { ProjectSession } from '../../project-session';
import { isDesign } from './take-copies';

/** Copies an object for a page. Backgrounds and overlays cover the same part of the new page. */
export function copyOf(session: ProjectSession, object: PageObject, page: Page, way: Point): PageObject {
  const elementId = newId();
  if (isDesign(object)) {
    const side = object.isSpread ? 'spread' : object.name.startsWith('right') ? 'right' : 'left';
    const { name, isSpread, left, top, width, height } =
      object.elementType === 'overlay' ? newOverlay(page, side, '') : newBackground(page, side);
    return { ...resizeHolder(object, width, height), elementId, name, isSpread, left, top };
  }
  const name = object.elementType === 'clipart' ? stickerName(elementId) : `${object.elementType}-${elementId}`;
  const copy = ontoPage({ ...object, elementId, name, left: object.left + way.x, top: object.top + way.y }, page);
  return copy.elementType === 'text' ? wholeText(session, copy, page) : copy;
}

/** Moves a text that would be cut off back into its side, for example if it comes from a cover, which is larger. */
function wholeText({ editor, product }: ProjectSession, text: Text, page: Page): Text {
  const box = boundsOf(text);
  const { left, top } = moveInto(box, { left: 0, top: 0, width: page.width, height: page.height });
  if (left === box.left && top === box.top) return text;
  const side = isOnSide(text, page, 'left', product()) ? 'left' : 'right';
  const area = areaOf({ project: editor.project(), product: product(), page, side });
  return moveInto({ ...text, width: Math.min(text.width, area.width) }, area);
}
