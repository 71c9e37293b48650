import type { ProductInfo } from '../context';
import { isOnSide, type PageSide } from '../layout/sides';
import { turned } from '../placement/bounds';
import { isForWall } from '../product-rules';
import { type Box, type Page, type PageObject, type Photo, type Size, type Text } from '../project';
import { newText } from '../templates';

/**
 * The roles of texts with a place of their own: a heading at the top of the page, a footer at the bottom, a body where
 * a photo could be, and a caption across the lower edge of a photo. Each of them has a box.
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

/** Whether a text is a sticky note, which lies wherever the customer has put it. */
export const isNote = ({ textType }: Pick<Text, 'textType'>): boolean => textType === 'stickyNote';

export function textsOf(page: Page, side: PageSide, product: ProductInfo, role: TextRole): readonly Text[] {
  return page.objects.filter(
    (object): object is Text =>
      object.elementType === 'text' && textRoleOf(object) === role && isOnSide(object, page, side, product),
  );
}

/**
 * Whether a text is a heading or footer at the edge of its page, where it keeps its place and size in all layouts and
 * formats. One that was moved further into the page is a text like others.
 */
export function isBand(text: Text, { height }: Size): boolean {
  const role = textRoleOf(text);
  return role === 'heading' ? text.top + text.height < height / 3 : role === 'footer' && text.top > (height * 2) / 3;
}

/**
 * The height that the heading and the footer of a side keep free of photos, including the bleed. It is larger if the
 * product places them further inside.
 */
export function bandsOf(page: Page, side: PageSide, product: ProductInfo, bleed: number): readonly [number, number] {
  const band = (role: TextRole, usual: number, reach: (text: Text) => number): number => {
    const texts = textsOf(page, side, product, role);
    return texts.length ? Math.max(usual, ...texts.filter((text) => isBand(text, page)).map(reach)) : 0;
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

/** The name of a photo's caption, by which both belong together. */
export const captionName = ({ name }: Pick<Photo, 'name'>): string => `${name}-caption`;

export const captionOf = ({ objects }: Pick<Page, 'objects'>, photo: Pick<Photo, 'name'>): Text | undefined =>
  objects.find((object): object is Text => object.elementType === 'text' && object.name === captionName(photo));

/** A caption in a white box, so that its dark words are readable on any photo. */
export function newCaption(photo: Photo, hint: string, product: ProductInfo): Text {
  const text = newRoleText('caption', { ...photo, height: CAPTION }, hint, product, '#ffffff');
  return { ...underPhoto(text, photo), name: captionName(photo) };
}

/** A copy of a caption for a photo on another page. */
export const captionLike = (text: Text, photo: Photo): Text => ({
  ...underPhoto(text, photo),
  elementId: crypto.randomUUID(),
  name: captionName(photo),
});

/** Places a text across the lower edge of a photo, with the photo's angle. */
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
