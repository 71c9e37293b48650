import { withObjectsOf, withPage } from '../changes';
import type { ProductInfo } from '../context';
import { isOnSide, liesAcross, type PageSide } from '../layout/sides';
import { turned } from '../placement/bounds';
import { isForWall } from '../product-rules';
import { type Box, isFilled, type Page, type PageObject, type Photo, type Project, type Text } from '../project';
import { newText } from '../templates';

/**
 * Texts with a place of their own on a page: a heading at its top, a footer at its bottom, a body where a photo could be,
 * a caption across the lower edge of a photo. Each stands in a box.
 */
export type TextRole = 'heading' | 'footer' | 'body' | 'caption';

const type: Readonly<Record<TextRole, number>> = { heading: 24, footer: 18, body: 20, caption: 16 };

/** Heights in centimetres. */
export const HEADING = 3;
export const FOOTER = 2;
const CAPTION = 1.5;

export const textRoleOf = ({ textType, boxFill }: Text): TextRole | undefined =>
  boxFill !== undefined && textType && textType in type ? (textType as TextRole) : undefined;

export const isHeading = (object: PageObject): object is Text =>
  object.elementType === 'text' && textRoleOf(object) === 'heading';

/** A note on paper of its own lies wherever the customer has put it. */
export const isNote = ({ textType }: Pick<Text, 'textType'>): boolean => textType === 'stickyNote';

export function textsOf(page: Page, side: PageSide, product: ProductInfo, role: TextRole): readonly Text[] {
  return page.objects.filter(
    (object): object is Text =>
      object.elementType === 'text' && textRoleOf(object) === role && isOnSide(object, page, side, product),
  );
}

/**
 * How much of a side's height its heading and its footer keep from the photos, bleed included: more where the product wants
 * them further in.
 */
export function bandsOf(page: Page, side: PageSide, product: ProductInfo, bleed: number): readonly [number, number] {
  const band = (role: TextRole, usual: number, reach: (text: Text) => number): number => {
    const reaches = textsOf(page, side, product, role).map(reach);
    // A heading or footer that was moved further into the page may have photos around it.
    return reaches.length ? Math.max(usual, ...reaches.filter((each) => each < page.height / 3)) : 0;
  };
  return [
    band('heading', HEADING, ({ top, height }) => top + height),
    band('footer', FOOTER + bleed, ({ top }) => page.height - top),
  ];
}

/** A text that shows `hint` until the customer types. */
export function newRoleText(
  role: TextRole,
  box: Box,
  hint: string,
  product: ProductInfo,
  boxFill = 'transparent',
): Text {
  const fontSize = type[role] * (isForWall(product) ? 2 : 1);
  return { ...newText(hint, box), textType: role, fontSize, boxFill };
}

const captionName = ({ name }: Pick<Photo, 'name'>): string => `${name}-caption`;

export const captionOf = ({ objects }: Pick<Page, 'objects'>, photo: Pick<Photo, 'name'>): Text | undefined =>
  objects.find((object): object is Text => object.elementType === 'text' && object.name === captionName(photo));

/** A caption on a ground that is light enough to read dark words on any photo. */
export function newCaption(photo: Photo, hint: string, product: ProductInfo): Text {
  const text = newRoleText('caption', { ...photo, height: CAPTION }, hint, product, '#ffffff');
  return { ...underPhoto(text, photo), name: captionName(photo) };
}

/** A caption like another one, under a photo of another page. */
export const captionLike = (text: Text, photo: Photo): Text => ({
  ...underPhoto(text, photo),
  elementId: crypto.randomUUID(),
  name: captionName(photo),
});

/** The text across the photo's lower edge, turned with it. */
export function underPhoto(text: Text, { left, top, width, height, angle }: Photo): Text {
  const down = (height - text.height) / 2;
  const { x, y } = turned({ x: 0, y: down }, angle);
  return {
    ...text,
    left: left + x,
    top: top + down + y,
    width,
    angle,
  };
}

/** Captions stay on photos that were moved or resized, and go with those that are gone. */
export function withCaptions(page: Page, former?: Page): Page {
  if (!former || page === former || !page.objects.some(isCaption)) return page;
  const photos = (objects: Page['objects']) =>
    new Map(objects.flatMap((object) => (isFilled(object) ? [[captionName(object), object] as const] : [])));
  const [before, after] = [photos(former.objects), photos(page.objects)];
  const objects = page.objects.flatMap((object) => {
    const [was, is] = [before.get(object.name), after.get(object.name)];
    if (!isCaption(object) || !was || was === is) return [object];
    if (!is) return [];
    const stands = (['left', 'top', 'width', 'height', 'angle'] as const).every((side) => was[side] === is[side]);
    return [stands ? object : underPhoto(object, is)];
  });
  return withObjectsOf(page, objects);
}

const USUAL_BLEED = 0.3;

/**
 * Where photos go round the edge of the product, captions stand on what is seen from the front. Nobody could read those in a
 * fold: under a photo on both pages of a spread they stand on one.
 */
export function withSeenCaptions(page: Page, bleed: number): Page {
  const end = page.height - bleed;
  const objects = page.objects.map((each) => {
    const object = isCaption(each) && !each.angle && liesAcross(each, page) ? onOnePage(each, page.width / 2) : each;
    if (!isCaption(object) || object.angle || object.top + object.height / 2 < end - USUAL_BLEED) return object;
    const left = Math.max(object.left, bleed);
    const right = Math.min(object.left + object.width, page.width - bleed);
    return { ...object, left, width: right - left, top: end - object.height };
  });
  return withObjectsOf(page, objects);
}

/** A caption across the fold, on the page that has more of it or on the left one. */
function onOnePage(caption: Text, fold: number): Text {
  const [before, behind] = [fold - caption.left, caption.left + caption.width - fold];
  return behind > before ? { ...caption, left: fold, width: behind } : { ...caption, width: before };
}

/** Exchanges what is written under two photos, before they take each other's places. */
export function withCaptionsExchanged(project: Project, one: Photo, other: Photo): Project {
  const pageOf = ({ elementId }: Photo) =>
    project.pages.find(({ objects }) => objects.some((object) => object.elementId === elementId));
  const moves = [one, other].flatMap((photo) => {
    const [page, to] = [pageOf(photo), photo === one ? other : one];
    const caption = page && captionOf(page, photo);
    const target = pageOf(to);
    return caption && target
      ? { page, caption, target, moved: { ...underPhoto(caption, to), name: captionName(to) } }
      : [];
  });
  const taken = moves.reduce(
    (next, { page, caption }) =>
      withPage(next, page.id, (each) => ({ ...each, objects: each.objects.filter((object) => object !== caption) })),
    project,
  );
  return moves.reduce(
    (next, { target, moved }) => withPage(next, target.id, (each) => ({ ...each, objects: [...each.objects, moved] })),
    taken,
  );
}

const isCaption = (object: Page['objects'][number]): object is Text =>
  object.elementType === 'text' && textRoleOf(object) === 'caption';
