import { areaOf, type Place } from '#web/document/layout/page-side';
import { overlapOf } from '#web/document/placement/push-neighbours';
import { isForWall } from '#web/document/product-rules';
import type { Box, Text } from '#web/document/project';
import { newText } from '#web/document/templates';
import { wordsIn } from '#web/document/texts/make-room';
import { isNote } from '#web/document/texts/text-roles';

/**
 * Creates a yellow sticky note in the upper right corner of the side, or below the texts there. Further notes are
 * slightly offset.
 */
export function newNote(place: Place, hint: string): Text {
  const area = areaOf(place);
  const notes = place.page.objects.filter((object) => object.elementType === 'text' && isNote(object)).length;
  const size = Math.min(area.width, area.height) * 0.18;
  const aside = (notes % 5) * 0.15 * size;
  const corner = {
    left: area.left + area.width - 1.3 * size - aside,
    top: area.top + 0.3 * size + aside,
    width: size,
    height: size,
  };
  const box = besideWords(corner, place);
  return {
    ...newText(hint, box),
    textType: 'stickyNote',
    fontSize: isForWall(place.product) ? 28 : 14,
    fill: '#3d3520',
    boxFill: '#FFF59D',
    lineHeight: 1.2,
    angle: notes % 2 ? 3 : 357,
  };
}

/** Moves the box down until it covers no text. Leaves the box in place if there isn't enough room. */
function besideWords(box: Box, place: Place): Box {
  const area = areaOf(place);
  const words = place.page.objects
    .flatMap((object) => (object.elementType === 'text' && !isNote(object) ? wordsIn(object) : []))
    .toSorted((one, other) => one.top - other.top);
  // Leaves a gap, because notes are slightly rotated.
  const gap = box.height / 10;
  const free = words.reduce(
    (next, each) => (overlapOf(next, each) ? { ...next, top: each.top + each.height + gap } : next),
    box,
  );
  return free.top + free.height > area.top + area.height ? box : free;
}
