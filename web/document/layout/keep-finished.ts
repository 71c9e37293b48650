import { boundsOf, enclosing } from '../placement/bounds';
import { type Border, isCut, photoLookOf, withBorder, withoutLook } from '../placement/looks';
import { resizeHolder } from '../placement/placement';
import { overlapOf } from '../placement/push-neighbours';
import { bleedOf } from '../product-rules';
import { type Box, isFilled, type Page, type PageObject, type Photo, POINT, SPINE_TEXT, type Text } from '../project';
import { rememberRoom, wordsIn } from '../texts/make-room';
import { bandsOf, isNote, textRoleOf } from '../texts/text-roles';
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

/** Clears a strip at the top or bottom of the side for texts that the photos would cover now. */
export function withWordsFree(place: Place, before: Page): Page {
  const { page } = place;
  const { texts, photos, emptyHolders } = contentOf(place);
  const isOn = (text: Text, holders: readonly PageObject[]) =>
    holders.some((holder) => {
      const { left, top, width, height } = wordsIn(text);
      const near = { left: left - NEAR, top: top - NEAR, width: width + 2 * NEAR, height: height + 2 * NEAR };
      return holder.elementType === 'image' && !!overlapOf(boundsOf(holder), near);
    });
  const holders = [...photos, ...emptyHolders];
  const covered = texts.filter((text) => {
    const was = before.objects.find(({ elementId }) => elementId === text.elementId);
    return (
      !isNote(text) && !text.angle && isOn(text, holders) && was?.elementType === 'text' && !isOn(was, before.objects)
    );
  });
  if (!covered.length) return page;
  const area = roomBetweenRoles(place);
  const [top, end] = [
    Math.min(...covered.map((text) => text.top)),
    Math.max(...covered.map((text) => text.top + text.height)),
  ];
  const strip = end - top + 2 * GAP;
  if (strip > areaOf(place).height / 3) return page;
  const isAbove = (top + end) / 2 < page.height / 2;
  const bottom = area.top + area.height;
  const down = (isAbove ? area.top + GAP : bottom - strip + GAP) - top;
  const [from, to] = isAbove ? [area.top + strip, area.foot] : [area.head, bottom - strip];
  const share = (to - from) / (area.foot - area.head);
  const objects = page.objects.map((object) => {
    if (covered.includes(object as Text)) return { ...object, top: object.top + down };
    if (!holders.includes(object as Photo)) return object;
    const photo = object as Photo;
    return {
      ...resizeHolder(photo, photo.width, photo.height * share),
      top: from + (photo.top - area.head) * share,
    };
  });
  return { ...page, objects };
}

/**
 * The part of a side between its heading and its footer. Photos may fill it from `head` to `foot`, texts only within
 * the trim edges.
 */
function roomBetweenRoles(place: Place) {
  const { page, side, product, project } = place;
  const [above, below] = bandsOf(page, side, product, bleedOf(page, project, product));
  const area = areaOf(place);
  const [head, foot] = [above, page.height - below];
  const top = Math.max(area.top, head);
  return { head, foot, top, height: Math.min(area.top + area.height, foot) - top };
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
