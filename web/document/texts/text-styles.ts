import type { Text, TextStyles } from '../project';
import { drawnStyle, fontFace, fontFamilies, type FontStyle, styleOfFace } from './fonts';

/**
 * How a text looks, as a whole or in some of its characters. Characters keep only what sets them apart; the document
 * stores that by line and place.
 */

/** Characters of a text, line breaks included; `to` is the first one behind them. */
export interface CharacterRange {
  readonly from: number;
  readonly to: number;
}

export interface CharacterStyle {
  /** A face, as in "Lora-Bold", and the family that it belongs to. */
  readonly fontFamily?: string;
  readonly baseFont?: string;
  readonly fontSize?: number;
  readonly fill?: string;
  readonly textBackgroundColor?: string;
}

export type TextLook = Required<FontStyle> & Pick<Text, 'fontSize' | 'fill' | 'backgroundColor'>;

/** The place of each character of the range: its line, and where it stands there. */
function placesOf({ text }: Text, { from, to }: CharacterRange): readonly (readonly [line: number, at: number])[] {
  let before = 0;
  return text.split('\n').flatMap((line, index) => {
    const start = before;
    const { length } = Array.from(line);
    before += length + 1;
    const places = Array.from({ length }, (_, at) => [index, at] as const);
    return places.slice(Math.max(0, from - start), Math.max(0, to - start));
  });
}

const ownStyle = ({ styles }: Text, line: number, at: number): CharacterStyle => styles?.[line]?.[at] ?? {};

/** How the first character of the range looks, or the text as a whole. */
export function textLookOf(text: Text, range?: CharacterRange): TextLook {
  const [place] = range ? placesOf(text, range) : [];
  const own = place ? ownStyle(text, ...place) : {};
  const face = own.fontFamily ? styleOfFace(own.fontFamily) : text;
  return {
    fontFamily: face.fontFamily,
    ...drawnStyle(face),
    fontSize: own.fontSize ?? text.fontSize,
    fill: own.fill ?? text.fill,
    backgroundColor: own.textBackgroundColor ?? text.backgroundColor,
  };
}

type Restyle = (own: CharacterStyle) => CharacterStyle;

/** The text with other styles for its characters. Those that say nothing any more are dropped. */
function withStyles(text: Text, places: ReturnType<typeof placesOf>, restyle: Restyle): Text {
  const styles = structuredClone(text.styles ?? {}) as Record<number, Record<number, CharacterStyle>>;
  for (const [line, at] of places) {
    const entries = Object.entries(restyle(ownStyle(text, line, at))).filter(([, value]) => value !== undefined);
    const own = (styles[line] ??= {});
    if (entries.length) own[at] = Object.fromEntries(entries);
    else delete own[at];
    if (!Object.keys(own).length) delete styles[line];
  }
  return { ...text, styles: Object.keys(styles).length ? (styles as TextStyles) : undefined };
}

const everywhere = { from: 0, to: Infinity };
const restyled = (text: Text, restyle: Restyle, range: CharacterRange = everywhere): Text =>
  range === everywhere && !text.styles ? text : withStyles(text, placesOf(text, range), restyle);

export function withFontSize(text: Text, fontSize: number, range?: CharacterRange): Text {
  if (range) return restyled(text, (own) => ({ ...own, fontSize }), range);
  return { ...restyled(text, (own) => ({ ...own, fontSize: undefined })), fontSize };
}

/** The text in larger or smaller type, with which characters of a size of their own grow or shrink. */
export function withTypeOf(text: Text, fontSize: number): Text {
  const grown = (own: number) => Math.round((own * fontSize * 100) / text.fontSize) / 100;
  return {
    ...restyled(text, (own) => (own.fontSize ? { ...own, fontSize: grown(own.fontSize) } : own)),
    fontSize,
  };
}

export function withColour(text: Text, fill: string, range?: CharacterRange): Text {
  if (range) return restyled(text, (own) => ({ ...own, fill }), range);
  return { ...restyled(text, (own) => ({ ...own, fill: undefined })), fill };
}

/** Another colour behind the text, or none. Where it stands in a box, the box has the colour. */
export function withGround(text: Text, colour: string | undefined, range?: CharacterRange): Text {
  if (range) return restyled(text, (own) => ({ ...own, textBackgroundColor: colour }), range);
  const whole = restyled(text, (own) => ({ ...own, textBackgroundColor: undefined }));
  return text.boxFill === undefined
    ? { ...whole, backgroundColor: colour }
    : { ...whole, boxFill: colour ?? 'transparent' };
}

/** The whole text keeps being bold or italic as far as the family goes; single characters begin anew. */
export function withFamily(text: Text, family: string, range?: CharacterRange): Text {
  if (range) {
    const face = fontFace({ fontFamily: family });
    return restyled(text, (own) => ({ ...own, fontFamily: face, baseFont: family }), range);
  }
  return { ...restyled(text, (own) => ({ ...own, fontFamily: undefined, baseFont: undefined })), fontFamily: family };
}

/** Whether a family has a bold or an italic face. */
export const canBe = (family: string, style: 'bold' | 'italic'): boolean => {
  const faces = fontFamilies[family];
  return !faces || !!faces[style === 'bold' ? 'b' : 'i'];
};

/** Makes a text bold or italic, or takes that back. Of several characters the first says which. */
export function toggleStyle(text: Text, style: 'bold' | 'italic', range?: CharacterRange): Text {
  const { fontWeight, fontStyle } = textLookOf(text, range);
  const next =
    style === 'bold'
      ? { fontWeight: fontWeight === 'bold' ? 'normal' : 'bold', fontStyle }
      : { fontWeight, fontStyle: fontStyle === 'italic' ? 'normal' : 'italic' };
  const target = next as Required<Pick<FontStyle, 'fontWeight' | 'fontStyle'>>;
  const faceIn = (fontFamily: string) => fontFace({ fontFamily, ...target });
  if (!range) {
    const whole = restyled(text, (own) => (own.baseFont ? { ...own, fontFamily: faceIn(own.baseFont) } : own));
    return { ...whole, ...target };
  }
  return restyled(
    text,
    (own) => {
      const family = own.baseFont ?? (own.fontFamily ? styleOfFace(own.fontFamily).fontFamily : text.fontFamily);
      return { ...own, fontFamily: faceIn(family), baseFont: family };
    },
    range,
  );
}

/** Switches between capitals and small letters. A text in capitals stays so while the customer goes on typing. */
export function toggleCapitals(text: Text, range?: CharacterRange): Text {
  const characters = Array.from(text.text || (text.pt ?? ''));
  const { from, to } = range ?? { from: 0, to: characters.length };
  const chosen = characters.slice(from, to).join('');
  const toCapitals = chosen !== chosen.toUpperCase();
  const change = (part: string) => inCase(part, toCapitals, !!text.styles);
  if (range) {
    if (!text.text) return text;
    const parts = [characters.slice(0, from).join(''), change(chosen), characters.slice(to).join('')];
    return { ...text, text: parts.join('') };
  }
  return { ...text, text: change(text.text), pt: text.pt && change(text.pt), upperCase: toCapitals || undefined };
}

/** "ß" becomes "SS", but not where that would push the styles of what follows aside. */
function inCase(words: string, isUpper: boolean, isStyled: boolean): string {
  const change = (part: string) => (isUpper ? part.toUpperCase() : part.toLowerCase());
  if (!isStyled) return change(words);
  return Array.from(words)
    .map((each) => (Array.from(change(each)).length === 1 ? change(each) : each))
    .join('');
}

/** A text that was emptied keeps the look of its first character for what is typed next. */
export function emptied(text: Text, before: Text): Text {
  const first = ownStyle(before, 0, 0);
  if (!Object.keys(first).length) return { ...text, styles: undefined };
  const { fontFamily, fontWeight, fontStyle, fontSize, fill } = textLookOf(before, { from: 0, to: 1 });
  const backgroundColor = first.textBackgroundColor ?? text.backgroundColor;
  return { ...text, styles: undefined, fontFamily, fontWeight, fontStyle, fontSize, fill, backgroundColor };
}
