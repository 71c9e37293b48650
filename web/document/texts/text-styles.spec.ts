/*
 * Checks that styles land on the right characters and that changes to a whole text treat those
 * styles properly. Ranges count characters through the entire text, while styles are stored by
 * line and position, so most tests go from one to the other. Each function returns a text that the
 * next one takes.
 */
import { describe, expect, it } from 'vitest';
import type { Text } from '../project';
import { fontFace } from './fonts';
import {
  canBe,
  emptied,
  textLookOf,
  toggleCapitals,
  toggleStyle,
  withColour,
  withFamily,
  withFontSize,
  withGround,
} from './text-styles';

const text = {
  elementType: 'text',
  text: 'Ein Tag\nam Meer',
  fontFamily: 'Lora',
  fontSize: 20,
  fill: '#000000',
} as Text;
/**
 * "Tag" in the first line. The line break is character 7, so the second line starts at 8.
 */
const tag = { from: 4, to: 7 };
const acrossLines = { from: 6, to: 9 };

describe('styling characters', () => {
  it('finds characters across lines, without counting the line break', () => {
    expect(withColour(text, '#ff0000', acrossLines).styles).toEqual({
      0: { 6: { fill: '#ff0000' } },
      1: { 0: { fill: '#ff0000' } },
    });
  });

  it('follows the first selected character when it toggles bold', () => {
    const first = toggleStyle(text, 'bold', { from: 4, to: 5 });
    expect(textLookOf(first, tag)).toMatchObject({ fontFamily: 'Lora', fontWeight: 'bold' });
    // "T" is bold and "a" is italic at this point. As "T" comes first, the toggle removes bold
    // from all three.
    const plain = toggleStyle(toggleStyle(first, 'italic', { from: 5, to: 6 }), 'bold', tag);
    for (const from of [4, 5, 6]) expect(textLookOf(plain, { from, to: from + 1 }).fontWeight).toBe('normal');
  });

  it('keeps the font of characters when the whole text becomes bold, but not when its font changes', () => {
    const mixed = withFontSize(withFamily(text, 'Caveat', tag), 30, tag);
    const bold = toggleStyle(mixed, 'bold');
    // Position 4 is the "T" in Caveat. It gets the bold face of its own family, not that of the
    // text.
    expect([fontFace(bold), bold.styles![0]![4]!['fontFamily']]).toEqual(['Lora-Bold', 'Caveat-Bold']);
    const whole = withFontSize(withFamily(bold, 'Roboto'), 12);
    // Both calls together remove the family and size of the characters. Nothing is left in
    // `styles`, so it becomes undefined.
    expect(whole).toMatchObject({ fontFamily: 'Roboto', fontSize: 12, fontWeight: 'bold', styles: undefined });
  });

  it('keeps the look of the characters when a text is emptied', () => {
    const red = withColour(text, '#ff0000', { from: 0, to: 3 });
    expect(emptied({ ...red, text: '' }, red)).toMatchObject({
      fill: '#ff0000',
      fontFamily: 'Lora',
      styles: undefined,
    });
  });
});

it.each([
  ['leaves a font without bold as it is', 'Peralta', 'Peralta-Regular', false],
  ['makes a font without italic only bold', 'Caveat', 'Caveat-Bold', true],
  ['makes a font with all faces bold and italic', 'Lora', 'Lora-BoldItalic', true],
])('%s', (_, family, face, hasBold) => {
  // Both styles are set while the font is still Lora, so the change of family has to find the
  // closest face that exists.
  const both = toggleStyle(toggleStyle(text, 'bold'), 'italic');
  expect(fontFace(withFamily(both, family))).toBe(face);
  expect(canBe(family, 'bold')).toBe(hasBold);
});

it('toggles capitals without moving styles, also in a placeholder', () => {
  expect(toggleCapitals(text)).toMatchObject({ text: 'EIN TAG\nAM MEER', upperCase: true });
  // The second toggle makes small letters throughout; the capitals of "Ein Tag" do not come back.
  expect(toggleCapitals(toggleCapitals(text)).text).toBe('ein tag\nam meer');
  expect(toggleCapitals(text, tag).text).toBe('Ein TAG\nam Meer');
  expect(toggleCapitals({ ...text, text: 'Straße' }).text).toBe('STRASSE');
  // With styles present, "SS" would push the colour of "e" one position off, so "ß" stays.
  expect(toggleCapitals(withColour({ ...text, text: 'Straße' }, '#ff0000', tag)).text).toBe('STRAßE');
  expect(toggleCapitals({ ...text, text: '', pt: 'Text' })).toMatchObject({ text: '', pt: 'TEXT' });
});

it('sets the background colour of a boxed text on its box', () => {
  expect(withGround({ ...text, boxFill: 'transparent' }, '#ffffff')).toMatchObject({ boxFill: '#ffffff' });
  expect(withGround(text, undefined).backgroundColor).toBeUndefined();
});
