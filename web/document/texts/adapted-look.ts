import type { Adapted, Text } from '../project';
import { withScaledFontSize } from './text-styles';

/**
 * Rules that adapt the colour or font size of a text start from the customer's choice each time, so that it returns as
 * soon as it suits the text's place again. It is forgotten when the text gets another value in the meantime.
 */
const chosenOf = <T>(now: T, adapted: Adapted<T> | undefined): T => (adapted?.used === now ? adapted.chosen : now);

const adaptedTo = <T>(used: T, chosen: T): Adapted<T> | undefined => (used === chosen ? undefined : { chosen, used });

export const chosenFill = ({ fill, adaptedFill }: Text): string => chosenOf(fill, adaptedFill);

/** `ground` is the colour behind the text for which the customer chose its colour. */
export function withAdaptedFill(text: Text, fill: string, ground?: string): Text {
  if (fill === text.fill) return text;
  const adapted = adaptedTo(fill, chosenFill(text));
  return { ...text, fill, adaptedFill: adapted && { ...adapted, ground } };
}

/** The font size of a text with enough room for its words. */
export const fullSizeOf = ({ fontSize, fullSize }: Text): number => fullSize ?? fontSize;

export const chosenSize = (text: Text): number => chosenOf(fullSizeOf(text), text.adaptedSize);

/** Changes the font size of a text, but not the customer's choice. That changes only with the size of the page. */
export function withAdaptedSize(text: Text, fontSize: number, chosen = chosenSize(text)): Text {
  if (fontSize === fullSizeOf(text) && chosen === chosenSize(text)) return text;
  const sized = { ...withScaledFontSize(text, fontSize), fullSize: undefined };
  return { ...sized, adaptedSize: adaptedTo(fontSize, chosen) };
}

/** Gives a text the font size that the customer chose, or `most` if that is too large. */
export const withSizeUpTo = (text: Text, most: number): Text =>
  withAdaptedSize(text, Math.min(Math.floor(chosenSize(text) + 0.01), most));
