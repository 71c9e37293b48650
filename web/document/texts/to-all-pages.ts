import { mapObjects, mapPages } from '../changes';
import type { ProductInfo } from '../context';
import type { Automatic } from '../layout/add-photos';
import { withBodyCopy, withFootFree } from '../layout/add-role-text';
import { isOnSide, type PageSide, sidesOf } from '../layout/sides';
import { aboveSigns } from '../pages/signs';
import { bleedOf } from '../product-rules';
import { productKind } from '../product-traits';
import { isFilled, type Page, type Photo, type Project, SPINE_TEXT, type Text } from '../project';
import { withRoomRestored, withTextInRoom, wordsIn } from './make-room';
import { captionLike, captionOf, textRoleOf } from './text-roles';

/** What the other pages get from a text: its words, its look or both. */
export type TextShare = 'text_only' | 'style_only' | 'text_style';

const words = ({ text, pt, isPT, upperCase, fontSize, top, height }: Text) => {
  return { text, pt, isPT, upperCase, fontSize, top, height, styles: undefined };
};

const look = ({ fontFamily, fontWeight, fontStyle, fontSize, fill, textAlign, boxFill, backgroundColor }: Text) => {
  return { fontFamily, fontWeight, fontStyle, fontSize, fill, textAlign, boxFill, backgroundColor, styles: undefined };
};

/**
 * Gives the words, the look or both of a text to the text with the same role on every other page, including both pages
 * of a spread. The look alone goes to all texts with that role. Pages without such a text get a copy, unless only the
 * look is shared or the page is of another kind. A body text gets a place beside the photos of each page. `colourOn`
 * returns a readable colour for a page.
 */
export function toAllPages(
  project: Project,
  textId: string,
  share: TextShare,
  product: ProductInfo,
  automatic: Automatic,
  colourOn: (page: Page) => string | undefined = () => undefined,
): Project {
  const isIt = ({ elementId }: { readonly elementId: string }) => elementId === textId;
  const home = project.pages.find(({ objects }) => objects.some(isIt));
  const source = home?.objects.find(isIt);
  if (!home || source?.elementType !== 'text') return project;
  const given = {
    text_only: words(source),
    style_only: look(source),
    text_style: { ...words(source), ...look(source), styles: source.styles },
  }[share];
  const half = isOnSide(source, home, 'left', product) ? 'left' : 'right';
  /** Changes each printed side except that of the source. Covers only have a text to change on the same half. */
  const onEachSide = (change: (page: Page, side: PageSide) => Page): Project =>
    mapPages(project, (page) => {
      const isAlike = page.kind === home.kind && page.kind !== 'cover';
      const sides: readonly PageSide[] = isAlike ? sidesOf(project, page, product) : [half];
      return sides.filter((side) => page !== home || side !== half).reduce(change, page);
    });
  const role = textRoleOf(source);
  if (share === 'style_only' && role)
    return mapObjects(project, (object, page) => {
      const isAlike = object.elementType === 'text' && textRoleOf(object) === role && !isIt(object);
      const isReached = page.kind === home.kind || isOnSide(object, page, half, product);
      // Each counts as a new text, so that its colour is adapted to be readable there.
      return isAlike && isReached ? { ...object, ...given, elementId: crypto.randomUUID() } : object;
    });
  if (role === 'caption') return onEachSide((page, side) => withCaption(page, side, product, source, given));
  // The only text of a retro print may lie anywhere, even on the photo.
  const staysBeside = !!role && productKind(product.preview) !== 'RETRO';
  /** Places the text on another page: a footer above the maker's logo, a body where that page already has one. */
  const inPlace = (text: Text, page: Page, former?: Text): Text => {
    if (role === 'footer' && share !== 'style_only') return { ...text, ...aboveSigns(text, page, project, product) };
    return role === 'body' && staysBeside && former ? { ...text, top: former.top, height: former.height } : text;
  };
  return onEachSide((page, side) => {
    const first = page.objects.find(
      (object): object is Text =>
        object.elementType === 'text' &&
        object.name !== SPINE_TEXT &&
        textRoleOf(object) === role &&
        isOnSide(object, page, side, product),
    );
    // The copy counts as a new text, so that its colour is adapted to be readable there.
    const elementId = crypto.randomUUID();
    const bare = first
      ? withRoomRestored({ ...page, objects: page.objects.filter((object) => object !== first) }, page)
      : page;
    const isFromHere = share !== 'style_only' && page.kind === home.kind;
    // A body text that is too long for its former box gets a new place.
    const needed = role === 'body' && staysBeside && isFromHere ? wordsIn({ ...source, height: Infinity }).height : 0;
    if (first && needed <= first.height) {
      const written = inPlace({ ...first, ...given, elementId }, page, first);
      const objects = page.objects.map((object) => (object === first ? written : object));
      if (!staysBeside || (written.top === first.top && written.height === first.height)) return { ...page, objects };
      return withTextInRoom(bare, { ...written, shiftedImages: undefined }, side, product);
    }
    if (!isFromHere) return page;
    const fill = (share === 'text_only' && colourOn(page)) || source.fill;
    const toFacing = (page.width / 2 - bleedOf(page, project, product)) * (side === 'right' ? 1 : -1);
    const left = source.left + (side === half ? 0 : toFacing);
    const copy = { ...source, left, elementId, name: `text-${elementId}`, fill, shiftedImages: undefined };
    if (role === 'body' && staysBeside)
      return withBodyCopy({ project, page: bare, side, product }, copy, automatic) ?? page;
    if (!staysBeside) return { ...page, objects: [...page.objects, copy] };
    const placed = inPlace(copy, page);
    const add = (on: Page): Page => withTextInRoom(on, placed, side, product);
    return role === 'footer' ? withFootFree({ project, page, side, product }, placed, add) : add(page);
  });
}

/** Puts the caption under the photo that already has one, or else under the largest photo on that side. */
function withCaption(page: Page, side: PageSide, product: ProductInfo, source: Text, given: Partial<Text>): Page {
  const photos = page.objects
    .filter((object): object is Photo => isFilled(object) && isOnSide(object, page, side, product))
    .toSorted((one, other) => other.width * other.height - one.width * one.height);
  const photo = photos.find((each) => captionOf(page, each)) ?? photos[0];
  const there = photo && captionOf(page, photo);
  if (!photo) return page;
  const caption = captionLike({ ...(there ?? source), ...given }, photo);
  return { ...page, objects: [...page.objects.filter((object) => object !== there), caption] };
}
