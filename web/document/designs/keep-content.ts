import { matchPhotos, putInto, seenSize } from '../layout/fill-slots';
import { photoLookOf, withoutLook } from '../placement/looks';
import { type Page, type PageObject, type Photo, SPINE_TEXT, type Text } from '../project';
import { isWritten } from '../texts/is-printed';
import { withColour, withFamily } from '../texts/text-styles';
import { dividePlaces } from './divide-places';

/** What becomes of the customer's photos and words when a page gets another design. */

/** All photos in the holders of a design, which are divided where they are too few. */
export function intoHolders(holders: readonly Photo[], photos: readonly Photo[]): readonly Photo[] {
  if (!holders.length) return photos;
  const places = dividePlaces(holders, photos.length);
  const chosen = matchPhotos(places, photos.map(seenSize));
  return places.map((place, index) => {
    const photo = photos[chosen[index] ?? -1];
    return photo ? putInto(place, likePhoto(photo, place)) : place;
  });
}

/** A photo with the border or mask that a design has for photos; where it has none, with its own. */
export function likePhoto(photo: Photo, like: Photo | undefined): Photo {
  if (!like || !photoLookOf(like)) return photo;
  const { stroke, borderWidth, maskImage } = like;
  return { ...withoutLook(photo), stroke, borderWidth, maskImage, isDressedByDesign: true };
}

/** Longer words would leave the place that a design has for a title. */
const LONGEST_TITLE = 30;

/** The texts of a design with what the customer wrote for the same purpose, a book's title among them. */
export function intoTexts(fresh: readonly Text[], old: readonly Text[], page: Page) {
  const written = old.filter((text) => text.name !== SPINE_TEXT && isWritten(text));
  const taken = new Set<PageObject>();
  const types = new Set(fresh.map(({ textType }) => textType));
  // A book's title stands on the right half of its cover, a card's anywhere.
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

/** A text that stays on a page in the colour and face of its new design, so that it can be read there. */
export function likeText(text: Text, like: Text | undefined): Text {
  return like && text.name !== SPINE_TEXT ? withColour(withFamily(text, like.fontFamily), like.fill) : text;
}
