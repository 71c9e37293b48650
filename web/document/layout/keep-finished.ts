import { boundsOf, enclosing } from '../placement/bounds';
import { type Border, isCut, photoLookOf, withBorder, withoutLook } from '../placement/looks';
import { resizeHolder } from '../placement/placement';
import { overlapOf } from '../placement/push-neighbours';
import { bleedOf } from '../product-rules';
import {
  type Box,
  isFilled,
  isLockedByCustomer,
  type Page,
  type PageObject,
  type Photo,
  POINT,
  SPINE_TEXT,
  type Text,
} from '../project';
import { rememberRoom, wordsIn } from '../texts/make-room';
import { bandsOf, isBand, isNote, textRoleOf, textsOf } from '../texts/text-roles';
import { within, wordsAreaAround } from '../texts/words-area';
import { grown, largestRoom } from './free-room';
import { areaOf, contentOf, type Place } from './page-side';

/**
 * Keeps the finishing touches of a side when its photos are laid out again: texts that stood beside the photos still
 * do, and photos get the border of the others, unless it would be cut off.
 */
export function keepFinished(place: Place, before: Page): Page {
  const page = withBorders(place, before);
  const free = withWordsFree({ ...place, page }, before);
  return withBodiesFree({ ...place, page: free }, before);
}

function withBorders({ page, project }: Place, before: Page): Page {
  const known = new Map(before.objects.map((object) => [object.elementId, object]));
  const border = borderIn([before]) ?? borderIn(project.pages);
  const objects = page.objects.map((object) => {
    const was = known.get(object.elementId);
    if (!isFilled(object) || was === object) return object;
    const wasCut = was?.elementType === 'image' && isCut(was, before);
    if (isCut(object, page)) return photoLookOf(object) === 'border' && !wasCut ? withoutLook(object) : object;
    if (!border || photoLookOf(object) || (!wasCut && was)) return object;
    return { ...withBorder(object, border), isDressedByDesign: border.isDressedByDesign };
  });
  return { ...page, objects };
}

/** The border that most photos on these pages have. Photos whose border would be cut off don't count. */
function borderIn(pages: readonly Page[]): (Border & Pick<Photo, 'isDressedByDesign'>) | undefined {
  // Most books have no borders, so there is nothing to measure.
  if (!pages.some(({ objects }) => objects.some((object) => isFilled(object) && photoLookOf(object) === 'border')))
    return;
  const photos = pages.flatMap((page) =>
    page.objects.filter((object): object is Photo => isFilled(object) && !isCut(object, page)),
  );
  const bordered = photos.filter((photo) => photoLookOf(photo) === 'border');
  const [{ stroke, borderWidth, isDressedByDesign } = {}] = bordered;
  const isUsual = 2 * bordered.length > photos.length;
  return isUsual && stroke && borderWidth ? { stroke, borderWidth, isDressedByDesign } : undefined;
}

/** A photo that is closer to a text than this touches it. In centimetres. */
const NEAR = 0.15;
/** Space between texts and photos, in centimetres. */
const GAP = 0.4;

/** The least share of a side that photos keep beside texts. */
const LEAST_PHOTOS = 1 / 4;
/** Texts belong together if less than this share of the page is between them. */
const APART = 1 / 8;

/** Moves texts that the photos would cover now above or below them. The photos make room if necessary. */
export function withWordsFree(place: Place, before: Page): Page {
  const { page, side, product } = place;
  const { texts, photos, emptyHolders } = contentOf(place);
  const moved = (['heading', 'footer'] as const).flatMap((role) =>
    textsOf(page, side, product, role).filter((text) => !isBand(text, page) && !isLockedByCustomer(text)),
  );
  const isOn = (text: Text, holders: readonly PageObject[]) =>
    holders.some((holder) => {
      const { left, top, width, height } = wordsIn(text);
      const near = { left: left - NEAR, top: top - NEAR, width: width + 2 * NEAR, height: height + 2 * NEAR };
      return holder.elementType === 'image' && !!overlapOf(boundsOf(holder), near);
    });
  const covered = [...texts, ...moved].filter((text) => {
    const was = before.objects.find(({ elementId }) => elementId === text.elementId);
    return (
      !isNote(text) &&
      !text.angle &&
      isOn(text, [...photos, ...emptyHolders]) &&
      was?.elementType === 'text' &&
      !isOn(was, before.objects)
    );
  });
  const former = contentOf({ ...place, page: before }).photos.map(boundsOf);
  const block = former.length ? former.reduce(enclosing) : { top: 0, height: place.page.height };
  const middle = middleOf(block);
  const isAbove = (text: Text) => middleOf(text) < (former.length ? block.top : middle);
  const [above, below] = [covered.filter(isAbove), covered.filter((text) => !isAbove(text))];
  const gap = Math.min(...below.map(({ top }) => top)) - Math.max(...above.map(({ top, height }) => top + height));
  // Texts with photos or much space between them stay apart, so that the photos come between them.
  const groups = former.length || gap > place.page.height * APART ? [below, above] : [covered];
  return groups.reduce(
    (page, group) => (group.length ? withWordsBeside({ ...place, page }, group, middle) : page),
    place.page,
  );
}

const middleOf = ({ top, height }: Pick<Box, 'top' | 'height'>): number => top + height / 2;

/**
 * Moves texts above the photos of their side if they stood above `middle`, otherwise below. If there is only room on the
 * other side of the photos, they move there.
 */
function withWordsBeside(place: Place, texts: readonly Text[], middle: number): Page {
  const { page } = place;
  const { photos, emptyHolders } = contentOf(place);
  const holders: readonly PageObject[] = [...photos, ...emptyHolders];
  const [words, block] = [texts.map(boundsOf).reduce(enclosing), holders.map(boundsOf).reduce(enclosing)];
  const [start, end] = [block.top, block.top + block.height];
  const others = page.objects
    .filter((object) => !holders.includes(object) && !texts.includes(object as Text) && isWordsOrMonth(object))
    .map(boundsOf)
    .filter(({ left, width }) => left < words.left + words.width && words.left < left + width);
  const area = roomBetweenRoles(place);
  const top = Math.max(area.top, ...others.map((each) => each.top + each.height).filter((foot) => foot <= start));
  const bottom = Math.min(area.top + area.height, ...others.map((each) => each.top).filter((head) => head >= end));
  const strip = words.height + 2 * GAP;
  if (strip > (bottom - top) * (1 - LEAST_PHOTOS)) return page;

  const [isFreeAbove, isFreeBelow] = [start - top >= strip, bottom - end >= strip];
  const goesUp = isFreeAbove === isFreeBelow ? middleOf(words) < middle : isFreeAbove;
  const [from, to] = goesUp ? [top + strip, Math.max(end, bottom - GAP)] : [Math.min(start, top + GAP), bottom - strip];
  const height = Math.min(block.height, to - from);
  // Photos that have to move are in the middle of their room.
  const head = isFreeAbove || isFreeBelow ? start : (from + to - height) / 2;
  const [least, most] = goesUp ? [top, head] : [head + height, bottom];
  const down = Math.max(least + GAP, Math.min(words.top, most - GAP - words.height)) - words.top;
  const share = height / block.height;
  const objects = page.objects.map((object) => {
    if (texts.includes(object as Text)) return { ...object, top: object.top + down };
    if (object.elementType !== 'image' || !holders.includes(object)) return object;
    const resized = share < 1 ? resizeHolder(object, object.width, object.height * share) : object;
    return { ...resized, top: head + (object.top - start) * share };
  });
  return { ...page, objects };
}

/** The part of a side within the trim edges, between its heading and its footer. */
function roomBetweenRoles(place: Place): Pick<Box, 'top' | 'height'> {
  const { page, side, product, project } = place;
  const [above, below] = bandsOf(page, side, product, bleedOf(page, project, product));
  const area = areaOf(place);
  const top = Math.max(area.top, above);
  return { top, height: Math.min(area.top + area.height, page.height - below) - top };
}

/** Moves body texts that the photos would cover in their new places. */
function withBodiesFree({ page, project, product }: Place, before: Page): Page {
  const wordsOver = (text: Text, photos: readonly PageObject[]) =>
    photos.some((photo) => photo.elementType === 'image' && !!overlapOf(boundsOf(photo), wordsIn(text)));
  const isMoved = (object: PageObject): object is Photo =>
    object.elementType === 'image' && !before.objects.includes(object);
  const covered = page.objects.filter((object): object is Text => {
    if (object.elementType !== 'text' || textRoleOf(object) !== 'body' || object.angle) return false;
    const was = before.objects.find(({ elementId }) => elementId === object.elementId);
    const isFree = was?.elementType === 'text' && !wordsOver(was, before.objects);
    return isFree && wordsOver(object, page.objects.filter(isMoved));
  });
  return covered.reduce((next, text) => {
    const others = next.objects.filter((object) => object !== text);
    const area = wordsAreaAround(text, page, project, product);
    const { photos, box } = besidePhotos(text, others.filter(isMoved), others.filter(isWordsOrMonth), area);
    const changed = new Map<PageObject, PageObject>([...photos, [text, { ...text, ...box }]]);
    const moved = { ...next, objects: next.objects.map((object) => changed.get(object) ?? object) };
    return rememberRoom(moved, text, next);
  }, page);
}

const isWordsOrMonth = ({ elementType, name }: PageObject): boolean =>
  (elementType === 'text' && name !== SPINE_TEXT) || elementType === 'calendar-grid' || elementType === 'clipart';

/** Finds a place for a text beside the photos of its side. If there is too little room, the photos make some below. */
function besidePhotos(text: Text, photos: readonly Photo[], others: readonly PageObject[], area: Box) {
  const block = photos.map(boundsOf).reduce(enclosing);
  const taken = others.map(boundsOf);
  // The number of lines is an estimate, so one more has room.
  const heightIn = (width: number) => wordsIn({ ...text, width, height: Infinity }).height + text.fontSize * POINT;
  const free = largestRoom(area, [grown(block, GAP), ...taken]);
  if (free.width > area.width / 3 && heightIn(free.width) < free.height) return { photos: [], box: free };
  const room = largestRoom(within(block, area), taken);
  const height = Math.min(heightIn(room.width), room.height / 3);
  const top = room.top + room.height - height;
  const share = (top - GAP - block.top) / block.height;
  const smaller = photos.map((photo) => {
    const resized = resizeHolder(photo, photo.width, photo.height * share);
    return [photo, { ...resized, top: block.top + (photo.top - block.top) * share }] as const;
  });
  return { photos: smaller, box: { ...room, top, height } };
}
