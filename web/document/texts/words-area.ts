import { differsOnlyIn, withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
import { areaOf, type Place } from '../layout/page-side';
import { boundsOf } from '../placement/bounds';
import { hasHalves } from '../product-rules';
import { hasCoil } from '../product-traits';
import { type Box, isLocked, type Page, type PageObject, type Project, type Text } from '../project';
import { isPrinted } from './is-printed';
import { wordsIn } from './make-room';
import { isNote, textRoleOf } from './text-roles';

/** The least distance of words from the upper and lower trim edge, in centimetres. */
const ABOVE = 0.3;
/** The least distance of words from the trim edge and the fold beside them, and from holes for rings or a coil. */
const BESIDE = 1;

/** The part of a side in which words are whole and readable: clear of its trim edges, its fold and its holes. */
export function wordsArea(place: Place): Box {
  const { left, top, width, height } = areaOf(place);
  const [beside, above] = [Math.min(BESIDE, width / 10), hasCoil(place.product.preview) ? BESIDE : ABOVE];
  return { left: left + beside, top: top + above, width: width - 2 * beside, height: height - above - ABOVE };
}

/** The area for words on the side of a page where a text has its centre. */
export function wordsAreaAround(
  { left, width }: Box,
  page: Page,
  project: Project,
  product: ProjectContext['product'],
): Box {
  const isRight = hasHalves(page, product) && left + width / 2 > page.width / 2;
  return wordsArea({ page, project, product, side: isRight ? 'right' : 'left' });
}

/** The area in which a text may grow: the area for words around it, down to the next text, sticker or month below. */
export function roomForText(text: Text, page: Page, project: Project, product: ProjectContext['product']): Box {
  const area = wordsAreaAround(text, page, project, product);
  const middle = text.top + text.height / 2;
  const below = page.objects.flatMap((object) => {
    const box = object.elementId === text.elementId ? undefined : placeToSpare(object);
    const isBeside = !box || box.left >= text.left + text.width || text.left >= box.left + box.width;
    return isBeside || box.top <= middle ? [] : box.top;
  });
  return isNote(text) ? area : { ...area, height: Math.min(area.top + area.height, ...below) - area.top };
}

/** The part of an object that a growing text must not cover. */
function placeToSpare(object: PageObject): Box | undefined {
  if (object.elementType === 'clipart' || object.elementType === 'calendar-grid') return boundsOf(object);
  if (object.elementType !== 'text' || !isPrinted(object) || isNote(object)) return undefined;
  return object.angle ? boundsOf(object) : wordsIn(object);
}

/**
 * Keeps the boxes of headings, footers, body texts and captions within the area for words: those of new and changed
 * texts, and of captions that follow their photos. Boxes that the customer moves or resizes stay where they are.
 */
export function withBoxesInArea(
  page: Page,
  former: Page | undefined,
  { product }: Pick<ProjectContext, 'product'>,
  project: Project,
): Page {
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'text' || object.angle) return object;
    const [role, was] = [textRoleOf(object), known.get(object.elementId)];
    if (!role || was === object || isLocked(object)) return object;
    if (role !== 'caption' && was && differsOnlyIn(['left', 'top', 'width', 'height'], was, object)) return object;
    if (role === 'caption') return captionInArea(object, page, project, product);
    return within(object, wordsAreaAround(object, page, project, product));
  });
  return withObjectsOf(page, objects);
}

/** Reduces a box to the part of it that lies in an area, unless hardly anything would be left. */
export function within<T extends Box>(box: T, area: Box): T {
  const [left, top] = [Math.max(box.left, area.left), Math.max(box.top, area.top)];
  const width = Math.min(box.left + box.width, area.left + area.width) - left;
  const height = Math.min(box.top + box.height, area.top + area.height) - top;
  return Math.min(width, height) < LEAST ? box : { ...box, left, top, width, height };
}
const LEAST = 1;

/** Keeps a caption within the area for words. It keeps its height, and moves up or down instead. */
export function captionInArea(caption: Text, page: Page, project: Project, product: ProjectContext['product']): Text {
  if (caption.angle) return caption;
  const area = wordsAreaAround(caption, page, project, product);
  const { left, width } = within(caption, { ...caption, left: area.left, width: area.width });
  const lowest = area.top + area.height - caption.height;
  return { ...caption, left, width, top: Math.max(area.top, Math.min(caption.top, lowest)) };
}
