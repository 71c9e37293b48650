import type { Text, TextStyles } from '../project';
import { drawnStyle, fontFace, fontFamilies, type FontStyle, styleOfFace } from './fonts';

/**
 * The look of a text as a whole, or of some of its characters. A character only has the styles in which it differs from
 * the text. The document stores them by line and position.
 */

/** A range of a text's characters, including line breaks. `to` is the first character after the range. */
export interface CharacterRange {
  readonly from: number;
  readonly to: number;
}

export interface CharacterStyle {
  /** A face, such as "Lora-Bold", and the family that it belongs to. */
  readonly fontFamily?: string;
  readonly baseFont?: string;
  readonly fontSize?: number;
  readonly fill?: string;
  readonly textBackgroundColor?: string;
}

export type TextLook = Required<FontStyle> & Pick<Text, 'fontSize' | 'fill' | 'backgroundColor'>;

/** The line of each character in the range, and its position in that line. */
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

/** The look of the first character in the range, or of the text as a whole. */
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

/** Changes the styles of some characters. Characters without any style of their own are dropped. */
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
  return { ...restyled(text, (own) => ({ ...own, fontSize: undefined })), fontSize, adaptedSize: undefined };
}

/** Changes the font size of a text. Characters with a size of their own grow or shrink with it. */
export function withScaledFontSize(text: Text, fontSize: number): Text {
  const grown = (own: number) => Math.round((own * fontSize * 100) / text.fontSize) / 100;
  return {
    ...restyled(text, (own) => (own.fontSize ? { ...own, fontSize: grown(own.fontSize) } : own)),
    fontSize,
  };
}

export function withColour(text: Text, fill: string, range?: CharacterRange): Text {
  if (range) return restyled(text, (own) => ({ ...own, fill }), range);
  return { ...restyled(text, (own) => ({ ...own, fill: undefined })), fill, adaptedFill: undefined };
}

/** Sets or removes the colour behind a text. If the text has a box, the box gets the colour. */
export function withGround(text: Text, colour: string | undefined, range?: CharacterRange): Text {
  if (range) return restyled(text, (own) => ({ ...own, textBackgroundColor: colour }), range);
  const whole = restyled(text, (own) => ({ ...own, textBackgroundColor: undefined }));
  return text.boxFill === undefined
    ? { ...whole, backgroundColor: colour }
    : { ...whole, boxFill: colour ?? 'transparent' };
}

/** Changes the font family. A whole text stays bold or italic if possible, single characters become regular. */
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

/** Makes a text bold or italic, or reverses that. In a range, the first character decides. */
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

/** Switches between capitals and small letters. A text in capitals stays so while the customer types. */
export function toggleCapitals(text: Text, range?: CharacterRange): Text {
  const characters = Array.from(text.text || (text.pt ?? ''));
  const { from, to } = range ?? { from: 0, to: characters.length };
  const chosen = characters.slice(from, to).join('');
  const toCapitals = chosen !== inCase(chosen, true, !!text.styles);
  const change = (part: string) => inCase(part, toCapitals, !!text.styles);
  if (range) {
    if (!text.text) return text;
    const parts = [characters.slice(0, from).join(''), change(chosen), characters.slice(to).join('')];
    return { ...text, text: parts.join('') };
  }
  return { ...text, text: change(text.text), pt: text.pt && change(text.pt), upperCase: toCapitals || undefined };
}

/** "ß" becomes "SS", unless the additional letter would shift the styles of the characters after it. */
function inCase(words: string, isUpper: boolean, isStyled: boolean): string {
  const change = (part: string) => (isUpper ? part.toUpperCase() : part.toLowerCase());
  if (!isStyled) return change(words);
  return Array.from(words)
    .map((each) => (Array.from(change(each)).length === 1 ? change(each) : each))
    .join('');
}

/** Gives an emptied text the look of its former first character, for what is typed next. */
export function emptied(text: Text, before: Text): Text {
  const first = ownStyle(before, 0, 0);
  if (!Object.keys(first).length) return { ...text, styles: undefined };
  const { fontFamily, fontWeight, fontStyle, fontSize, fill } = textLookOf(before, { from: 0, to: 1 });
  const backgroundColor = first.textBackgroundColor ?? text.backgroundColor;
  return { ...text, styles: undefined, fontFamily, fontWeight, fontStyle, fontSize, fill, backgroundColor };
}
