import { withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
import { areaOf, type Place } from '../layout/page-side';
import { hasHalves } from '../product-rules';
import { hasCoil } from '../product-traits';
import type { Box, Page, Project, Text } from '../project';
import { textRoleOf } from './text-roles';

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

/**
 * Keeps the boxes of headings, footers, body texts and captions within the area for words. Only new boxes and captions,
 * which follow their photos, are changed. Others stay where the customer has put them.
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
    if (!role || (role === 'caption' ? was === object : was)) return object;
    return within(object, wordsAreaAround(object, page, project, product), role === 'caption');
  });
  return withObjectsOf(page, objects);
}

/** Reduces a box to an area, unless hardly anything would be left. A caption keeps its height and moves up instead. */
function within(text: Text, area: Box, isCaption: boolean): Text {
  const [end, bottom] = [area.left + area.width, area.top + area.height];
  const left = Math.max(text.left, area.left);
  const width = Math.min(text.left + text.width, end) - left;
  if (width < BESIDE) return text;
  if (isCaption) return { ...text, left, width, top: Math.min(text.top, bottom - text.height) };
  const top = Math.max(text.top, area.top);
  return { ...text, left, width, top, height: Math.min(text.top + text.height, bottom) - top };
}
