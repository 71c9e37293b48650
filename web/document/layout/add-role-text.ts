import { aboveSigns } from '../pages/signs';
import { boundsOf } from '../placement/bounds';
import { overlapOf } from '../placement/push-neighbours';
import { isFolded } from '../product-rules';
import { type Box, isFilled, type Page, type PageObject, type Text } from '../project';
import { rememberRoom, withRoomRestored, withTextInRoom, wordsIn } from '../texts/make-room';
import { FOOTER, HEADING, newRoleText, textsOf } from '../texts/text-roles';
import { within, wordsArea } from '../texts/words-area';
import { addBody, type Automatic, besideAcross, layOutSide } from './add-photos';
import { areaOf, type Place } from './page-side';
import { hasPhotoAcross } from './sides';

/** Why a text can't be added to a side. */
export type TextRefused =
  'heading_text_already_added' | 'footer_text_already_added' | 'two_text_already_added' | 'no_layout';

const most = { heading: 1, footer: 1, body: 2 } as const;

/**
 * Adds a heading, footer or body text to a side. Photos make room for a heading or body text. A footer needs room only
 * if it had to move up, for example above the maker's sign, and then only from photos that end behind it.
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
  if (role === 'body') return withBody(place, text, automatic) ?? 'no_layout';
  // A photo across the fold stays there and makes room on both pages.
  if (role === 'heading' && hasPhotoAcross(page)) return withTextInRoom(page, text, side, product);
  if (role === 'heading') {
    const added = { ...page, objects: [...page.objects, text] };
    return rememberRoom(layOutSide({ ...place, page: added }, automatic), text, page);
  }
  const { top } = footOf(place);
  const bottom = text.top + text.height;
  return withFootFree(place, text, (on) =>
    text.top < top
      ? withTextInRoom(on, text, side, product, (photo) => photo.top + photo.height <= bottom)
      : { ...on, objects: [...on.objects, text] },
  );
}

/** Keeps the body texts of a side clear of the footer that `add` puts there. */
export function withFootFree(place: Place, footer: Text, add: (page: Page) => Page): Page {
  const { page, side, product } = place;
  const body = textsOf(page, side, product, 'body').find((text) => overlapOf(wordsIn(text), footer));
  if (!body) return add(page);
  const room = footer.top - body.top;
  if (wordsIn({ ...body, height: Infinity }).height <= room) {
    const shorter = page.objects.map((object) => (object === body ? { ...body, height: room } : object));
    return add({ ...page, objects: shorter });
  }
  const bare = withRoomRestored({ ...page, objects: page.objects.filter((object) => object !== body) }, page);
  return withBodyAtFoot({ ...place, page: add(bare) }, { ...body, shiftedImages: undefined });
}

/**
 * Adds a body text beside the photos of a side. A single photo across both pages stays there and makes room at the foot.
 * Returns undefined if no layout has room for all photos and texts.
 */
function withBody(place: Place, text: Text, automatic: Automatic): Page | undefined {
  const { page } = place;
  const photos = new Set(page.objects.filter(isFilled).map(({ currentImageName }) => currentImageName));
  if (photos.size === 1 && hasPhotoAcross(page)) return withBodyAtFoot(place, text);
  const laidOut = addBody(besideAcross(place, automatic), text, automatic);
  return laidOut && rememberRoom(laidOut, text, page);
}

/** Adds a body text at the foot of a side, above the texts that are there. Photos make room for it. */
function withBodyAtFoot(place: Place, text: Text): Page {
  const { page, side, product } = place;
  const { left, top, width, height: least } = roleBox(place, 'body');
  const needed = wordsIn({ ...text, width, height: Infinity }).height;
  const height = Math.min(Math.max(least, needed), page.height / 3);
  const texts = [...textsOf(page, side, product, 'footer'), ...textsOf(page, side, product, 'body')];
  const below = texts.map((other) => other.top).filter((other) => other > page.height / 2);
  const bottom = Math.min(top + least, ...below);
  return withTextInRoom(page, { ...text, left, top: bottom - height, width, height }, side, product);
}

/**
 * Adds the copy of a body text to a side. If its place isn't free, it goes to the foot, so that the photos stay as they
 * are arranged. The side only gets a new layout if one of them would lose more than half of its height there.
 */
export function withBodyCopy(place: Place, text: Text, automatic: Automatic): Page | undefined {
  const { page } = place;
  const isInTheWay = (object: PageObject) =>
    object.elementType !== 'background' && object.elementType !== 'overlay' && overlapOf(boundsOf(object), text);
  if (!page.objects.some(isInTheWay)) return { ...page, objects: [...page.objects, text] };
  const withText = withBodyAtFoot(place, text);
  const isCutShort = page.objects.some((object, index) => withText.objects[index]!.height < object.height / 2);
  return isCutShort ? withBody(place, text, automatic) : withText;
}

/** The box of a text in the area for words: at the top, or at the foot above the months and the maker's sign. */
export function roleBox(place: Place, role: keyof typeof most): Box {
  const { page, product, project } = place;
  const area = areaOf(place);
  const box =
    role === 'heading'
      ? { ...area, height: isFolded(page, project, product) ? HEADING : HEADING - area.top }
      : aboveMonths(aboveSigns(footOf(place), page, project, product), place);
  return within(box, wordsArea(place));
}

/** Moves a footer's box above the months, so that it doesn't hide dates, unless they reach the top of the page. */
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
