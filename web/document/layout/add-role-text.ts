import { aboveSigns } from '../pages/signs';
import { overlapOf } from '../placement/push-neighbours';
import { hasHalves, isFolded } from '../product-rules';
import type { Box, Page, Text } from '../project';
import { withTextInRoom } from '../texts/make-room';
import { FOOTER, HEADING, newRoleText, textsOf } from '../texts/text-roles';
import { addBody, type Automatic, besideAcross, layOutAnew } from './add-photos';
import { areaOf, type Place } from './page-side';
import { hasPhotoAcross } from './sides';

/** Why a side takes no further text. */
export type TextRefused =
  'heading_text_already_added' | 'footer_text_already_added' | 'two_text_already_added' | 'no_layout';

const most = { heading: 1, footer: 1, body: 2 } as const;

/**
 * Puts a heading, a footer or a body text on a side. Photos make room for a heading and for a body; for a footer only those
 * that end behind one that stands higher, above the maker's sign.
 */
export function addRoleText(
  place: Place,
  role: keyof typeof most,
  hint: string,
  automatic: Automatic,
  look: Partial<Text> = {},
): Page | TextRefused {
  const { page, side, product } = place;
  if (textsOf(page, side, product, role).length >= most[role])
    return role === 'body' ? 'two_text_already_added' : `${role}_text_already_added`;
  const text = { ...newRoleText(role, roleBox(place, role), hint, product), ...look };
  if (role === 'body') return addBody(besideAcross(place, automatic), text, automatic) ?? 'no_layout';
  // A photo across the fold stays there, and gives way on both pages.
  if (role === 'heading' && hasPhotoAcross(page)) return withTextInRoom(page, text, side, product);
  const added = { ...page, objects: [...page.objects, text] };
  if (role !== 'footer') return layOutAnew({ ...place, page: added }, automatic);
  const { top } = footOf(place);
  const bottom = text.top + text.height;
  return text.top < top
    ? withTextInRoom(page, text, side, product, (photo) => photo.top + photo.height <= bottom)
    : added;
}

/**
 * A heading reaches to the edges of the sheet, a footer to those of the trimmed page, or to the maker's sign. What goes round
 * the edge of the product has no room for words.
 */
export function roleBox(place: Place, role: keyof typeof most): Box {
  const { page, side, product, project } = place;
  if (role === 'heading') {
    if (isFolded(page, project, product)) return { ...areaOf(place), height: HEADING };
    const width = hasHalves(page, product) ? page.width / 2 : page.width;
    return { left: side === 'right' ? page.width - width : 0, top: 0, width, height: HEADING };
  }
  return aboveMonths(aboveSigns(footOf(place), page, project, product), place);
}

/** A footer's box above the months, whose dates it would hide. Months that reach to the top leave no room. */
function aboveMonths(box: Box, place: Place): Box {
  const months = place.page.objects.filter(
    (object) => object.elementType === 'calendar-grid' && overlapOf(object, box),
  );
  const top = Math.min(...months.map((month) => month.top)) - box.height;
  return months.length && top > areaOf(place).top ? { ...box, top } : box;
}

function footOf(place: Place): Box {
  const area = areaOf(place);
  return { ...area, top: area.top + area.height - FOOTER, height: FOOTER };
}
