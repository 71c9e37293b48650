import type { Box, Page, PageObject, Text } from '../project';
import { withColour } from '../texts/text-styles';
import { brightnessOf } from './packs/palette';

/** Colours of backgrounds by their files, as far as the shop tells them. */
export type GroundColours = ReadonlyMap<string, string>;

/** A text that stands out less from what is behind it can't be read. */
const LEAST_CONTRAST = 2.5;
const DARK = '#1c1f22';
const LIGHT = '#ffffff';

/** The page with all its texts readable: those that would vanish in a new background become dark or light. */
export function withReadableTexts(page: Page, colours: GroundColours): Page {
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'text') return object;
    const ground = groundOf(object, page.objects, colours);
    return !ground || contrast(object.fill, ground) >= LEAST_CONTRAST
      ? object
      : withColour(object, contrast(LIGHT, ground) > contrast(DARK, ground) ? LIGHT : DARK);
  });
  return objects.every((object, index) => object === page.objects[index]) ? page : { ...page, objects };
}

/** The page with this text, which is new there, readable on the page's colour. Those that were there stay as they are. */
export function withNewText(page: Page, { elementId }: Text): Page {
  const readable = withReadableTexts(page, new Map()).objects.find((object) => object.elementId === elementId);
  return { ...page, objects: page.objects.map((object) => (object.elementId === elementId ? readable! : object)) };
}

/** What is behind a text's middle; nothing where that is a photo, or a colour of its own. */
function groundOf(text: Text, objects: readonly PageObject[], colours: GroundColours): string | undefined {
  const isFilled = (colour?: string) => !!colour && colour !== 'transparent';
  if (isFilled(text.boxFill) || isFilled(text.backgroundColor)) return undefined;
  const [x, y] = [text.left + text.width / 2, text.top + text.height / 2];
  const isBehind = ({ left, top, width, height }: Box) =>
    x >= left && x <= left + width && y >= top && y <= top + height;
  const behind = objects.findLast(
    (object) => (object.elementType === 'background' || object.elementType === 'image') && isBehind(object),
  );
  if (behind?.elementType !== 'background') return undefined;
  return behind.currentImageName ? colours.get(behind.currentImageName) : behind.fill;
}

/** From 1 for the same brightness to 21 for black on white; as good as any where a colour can't be read. */
function contrast(one: string, other: string): number {
  const [a, b] = [brightnessOf(one.slice(0, 7)), brightnessOf(other.slice(0, 7))];
  if (Number.isNaN(a + b)) return 21;
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}
