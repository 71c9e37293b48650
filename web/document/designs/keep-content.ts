import { matchPhotos, putInto, seenSize } from '../layout/fill-slots';
import { sortImageObjects } from '../layout/reading-order';
import { boundsOf } from '../placement/bounds';
import { photoLookOf, withoutLook } from '../placement/looks';
import { overlapOf } from '../placement/push-neighbours';
import { type Box, isLocked, type Page, type PageObject, type Photo, SPINE_TEXT, type Text } from '../project';
import { chosenFill } from '../texts/adapted-look';
import { isPrinted, isWritten } from '../texts/is-printed';
import { wordsIn } from '../texts/make-room';
import { isNote, textRoleOf } from '../texts/text-roles';
import { withColour, withFamily } from '../texts/text-styles';
import { dividePlaces } from './divide-places';

/** Keeps the customer's photos and texts when a page gets another design. */

/** Puts all photos into the holders of a design, in reading order. If there are too few holders, they are divided. */
export function intoHolders(holders: readonly Photo[], photos: readonly Photo[]): readonly Photo[] {
  if (!holders.length) return photos;
  const places = dividePlaces(holders, photos.length);
  const [inOrder, shown] = [sortImageObjects(places), sortImageObjects(photos)];
  const chosen = matchPhotos(inOrder, shown.map(seenSize));
  return places.map((place) => {
    const photo = shown[chosen[inOrder.indexOf(place)] ?? -1];
    return photo ? putInto(place, likePhoto(photo, place)) : place;
  });
}

/** Gives a photo the border or mask of a design's photo. If that has none, the photo keeps its own look. */
export function likePhoto(photo: Photo, like: Photo | undefined): Photo {
  if (!like || !photoLookOf(like)) return photo;
  const { stroke, borderWidth, maskImage } = like;
  return { ...withoutLook(photo), stroke, borderWidth, maskImage, isDressedByDesign: true };
}

/** The number of characters up to which a text fits the place for a title in a design. */
const LONGEST_TITLE = 30;

/** Writes the customer's texts into a design's texts for the same purpose. `taken` are the old texts used. */
export function intoTexts(fresh: readonly Text[], old: readonly Text[], page: Page) {
  const written = old.filter((text) => text.name !== SPINE_TEXT && isWritten(text));
  const taken = new Set<PageObject>();
  const types = new Set(fresh.map(({ textType }) => textType));
  // The title of a book is on the right half of its cover, the title of a card anywhere.
  const isInFront = ({ left, width }: Text) =>
    page.kind === 'page' || (page.kind === 'cover' && left + width / 2 > page.width / 2);
  const isShort = ({ text }: Text) => text.length <= LONGEST_TITLE && !text.includes('\n');
  const texts = fresh.map((text) => {
    const free = written.filter((each) => !taken.has(each));
    const words =
      free.find(({ textType }) => textType === text.textType) ??
      free.find((each) => isShort(each) && isInFront(each) && isInFront(text) && !types.has(each.textType));
    if (!words) return text;
    taken.add(words);
    return { ...text, text: words.text };
  });
  return { texts, taken };
}

/** Gives a text that stays on the page the colour and typeface of the new design, so that it is readable there. */
export function likeText(text: Text, like: Text | undefined): Text {
  if (!like || text.name === SPINE_TEXT) return text;
  const { fontFamily, fill } = like;
  const adaptedLook = { chosen: lookOf(text), used: { fontFamily, fill } };
  return { ...withColour(withFamily(text, fontFamily), fill), adaptedLook };
}

/** Gives a text its own colour and typeface back, unless the customer has changed those of the design. */
export function withoutDesignFace(text: Text): Text {
  const { chosen, used } = text.adaptedLook ?? {};
  const { fontFamily, fill } = lookOf(text);
  return fontFamily === used?.fontFamily && fill === used.fill ? { ...text, ...chosen, adaptedLook: undefined } : text;
}

const lookOf = (text: Text) => ({ fontFamily: text.fontFamily, fill: chosenFill(text) });

/**
 * Keeps the customer's texts apart from those in the places of a design, and from photos that they stood beside
 * `before`. They move to the nearest free place above or below, or stay if there is none. What the design itself has
 * written there is left out.
 */
export function withWordsApart(
  page: Page,
  before: Page,
  ofDesign: readonly Text[],
  areaFor: (text: Text) => Box,
): Page {
  const isOnPhoto = (words: Box, { objects }: Page) =>
    objects.some((object) => object.elementType === 'image' && overlapOf(words, boundsOf(object)));
  const own = page.objects.filter(
    (object): object is Text => isText(object) && !ofDesign.includes(object) && isWritten(object),
  );
  return own.reduce((next, text) => {
    const below = (place: Box) =>
      ofDesign.filter((each) => next.objects.includes(each) && overlapOf(place, extentOf(each)));
    const words = extentOf(text);
    const isCovered = !isNote(text) && isOnPhoto(words, next) && !isOnPhoto(words, before);
    const isUnreadable = isCovered || below(words).some(isPrinted);
    const others = next.objects.filter(
      (object) => object !== text && (object.elementType === 'image' || (isText(object) && isPrinted(object))),
    );
    const mayMove = isUnreadable && !isLocked(text) && !text.angle && !textRoleOf(text);
    const place = mayMove ? nearestRoom(words, others.map(extentOf), areaFor(text)) : undefined;
    const gone = new Set<PageObject>(below(place ?? words).filter((each) => !isWritten(each)));
    const moved = place ? { ...text, top: text.top + place.top - words.top } : text;
    const objects = next.objects.filter((object) => !gone.has(object));
    return { ...next, objects: objects.map((object) => (object === text ? moved : object)) };
  }, page);
}

const isText = (object: PageObject): object is Text => object.elementType === 'text' && object.name !== SPINE_TEXT;
const extentOf = (object: PageObject): Box => (isText(object) && !object.angle ? wordsIn(object) : boundsOf(object));

/** Space between texts, in centimetres. */
const GAP = 0.3;

/** The nearest place for a box above or below others, within an area and free of all of them. */
function nearestRoom(box: Box, taken: readonly Box[], area: Box): Box | undefined {
  const distance = ({ top }: Box) => Math.abs(top - box.top);
  const isFree = (place: Box) =>
    place.top >= area.top &&
    place.top + place.height <= area.top + area.height &&
    !taken.some((each) => overlapOf(place, each));
  return taken
    .flatMap(({ top, height }) => [top - GAP - box.height, top + height + GAP])
    .map((top) => ({ ...box, top }))
    .filter(isFree)
    .toSorted((one, other) => distance(one) - distance(other))[0];
}
