import { areaOf, type Place } from '#web/document/layout/page-side';
import type { Text } from '#web/document/project';
import { newText } from '#web/document/templates';
import { isNote } from '#web/document/texts/text-roles';

/** Of a note on a picture for the wall, in centimetres. */
const LARGE = 6;

/** A note on yellow paper in the upper right corner of the side. Each further one lies a little beside the one before. */
export function newNote(place: Place, hint: string): Text {
  const area = areaOf(place);
  const notes = place.page.objects.filter((object) => object.elementType === 'text' && isNote(object)).length;
  const size = Math.min(area.width, area.height) * 0.18;
  const aside = (notes % 5) * 0.15 * size;
  const box = {
    left: area.left + area.width - 1.3 * size - aside,
    top: area.top + 0.3 * size + aside,
    width: size,
    height: size,
  };
  return {
    ...newText(hint, box),
    textType: 'stickyNote',
    fontSize: size < LARGE ? 14 : 28,
    fill: '#3d3520',
    boxFill: '#FFF59D',
    lineHeight: 1.2,
    angle: notes % 2 ? 3 : 357,
  };
}
