import type { FontFaces } from '../context';
import type { Text } from '../project';

const four = (name: string) => ({
  r: `${name}-Regular`,
  b: `${name}-Bold`,
  i: `${name}-Italic`,
  bi: `${name}-BoldItalic`,
});
const two = (name: string) => ({ r: `${name}-Regular`, b: `${name}-Bold` });

/** The font families that customers can choose, in the order of the list. */
export const fontFamilies: FontFaces = {
  Caveat: two('Caveat'),
  'Cormorant Garamond': four('CormorantGaramond'),
  'Dancing Script': two('DancingScript'),
  Dosis: two('Dosis'),
  'Instrument Sans': four('InstrumentSans'),
  'Josefin Sans': four('JosefinSans'),
  Lora: four('Lora'),
  Montserrat: four('Montserrat'),
  Peralta: { r: 'Peralta-Regular' },
  'Playfair Display': four('PlayfairDisplay'),
  Quicksand: two('Quicksand'),
  Roboto: four('Roboto'),
};

export type FontStyle = Pick<Text, 'fontFamily' | 'fontWeight' | 'fontStyle'>;

/** The face for a text, as bold and italic as its family allows. An unknown family is used as the name of a face. */
export function fontFace({ fontFamily, fontWeight, fontStyle }: FontStyle): string {
  const family = fontFamilies[fontFamily];
  if (!family) return fontFamily;
  const [bold, italic] = [fontWeight === 'bold', fontStyle === 'italic'];
  return (bold && italic && family.bi) || (bold && family.b) || (italic && family.i) || family.r || fontFamily;
}

/** Weight and style of a drawn text: those that its family has, or the requested ones of an unknown family. */
export function drawnStyle(style: FontStyle): Required<Pick<FontStyle, 'fontWeight' | 'fontStyle'>> {
  const { fontWeight = 'normal', fontStyle = 'normal' } = fontFamilies[style.fontFamily]
    ? styleOfFace(fontFace(style))
    : style;
  return { fontWeight, fontStyle };
}

/** Family, weight and style of a face. */
export function styleOfFace(face: string): FontStyle {
  for (const [fontFamily, faces] of Object.entries(fontFamilies)) {
    const style = (['r', 'b', 'i', 'bi'] as const).find((key) => faces[key] === face);
    if (!style) continue;
    return {
      fontFamily,
      fontWeight: style.startsWith('b') ? 'bold' : 'normal',
      fontStyle: style.endsWith('i') ? 'italic' : 'normal',
    };
  }
  return { fontFamily: face };
}
