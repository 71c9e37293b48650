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
const tag = { from: 4, to: 7 };
const acrossLines = { from: 6, to: 9 };

describe('characters of a text', () => {
  it('are found across lines, of which the break is no character', () => {
    expect(withColour(text, '#ff0000', acrossLines).styles).toEqual({
      0: { 6: { fill: '#ff0000' } },
      1: { 0: { fill: '#ff0000' } },
    });
  });

  it('take all after the first of them when they become bold', () => {
    const first = toggleStyle(text, 'bold', { from: 4, to: 5 });
    expect(textLookOf(first, tag)).toMatchObject({ fontFamily: 'Lora', fontWeight: 'bold' });
    const plain = toggleStyle(toggleStyle(first, 'italic', { from: 5, to: 6 }), 'bold', tag);
    for (const from of [4, 5, 6]) expect(textLookOf(plain, { from, to: from + 1 }).fontWeight).toBe('normal');
  });

  it('keep their family when the whole text becomes bold, and lose their looks to those of the whole text', () => {
    const mixed = withFontSize(withFamily(text, 'Caveat', tag), 30, tag);
    const bold = toggleStyle(mixed, 'bold');
    expect([fontFace(bold), bold.styles![0]![4]!['fontFamily']]).toEqual(['Lora-Bold', 'Caveat-Bold']);
    const whole = withFontSize(withFamily(bold, 'Roboto'), 12);
    expect(whole).toMatchObject({ fontFamily: 'Roboto', fontSize: 12, fontWeight: 'bold', styles: undefined });
  });

  it('give their look to a text that was emptied', () => {
    const red = withColour(text, '#ff0000', { from: 0, to: 3 });
    expect(emptied({ ...red, text: '' }, red)).toMatchObject({
      fill: '#ff0000',
      fontFamily: 'Lora',
      styles: undefined,
    });
  });
});

it.each([
  ['a family without bold stays as it is', 'Peralta', 'Peralta-Regular', false],
  ['a family without italic is bold alone', 'Caveat', 'Caveat-Bold', true],
  ['a family with all faces has both', 'Lora', 'Lora-BoldItalic', true],
])('%s', (_, family, face, hasBold) => {
  const both = toggleStyle(toggleStyle(text, 'bold'), 'italic');
  expect(fontFace(withFamily(both, family))).toBe(face);
  expect(canBe(family, 'bold')).toBe(hasBold);
});

it('capitals are taken back, stay in place, and change a placeholder without making it the customer’s words', () => {
  expect(toggleCapitals(text)).toMatchObject({ text: 'EIN TAG\nAM MEER', upperCase: true });
  expect(toggleCapitals(toggleCapitals(text)).text).toBe('ein tag\nam meer');
  expect(toggleCapitals(text, tag).text).toBe('Ein TAG\nam Meer');
  expect(toggleCapitals({ ...text, text: 'Straße' }).text).toBe('STRASSE');
  expect(toggleCapitals(withColour({ ...text, text: 'Straße' }, '#ff0000', tag)).text).toBe('STRAßE');
  expect(toggleCapitals({ ...text, text: '', pt: 'Text' })).toMatchObject({ text: '', pt: 'TEXT' });
});

it('the colour behind a text in a box is that of the box', () => {
  expect(withGround({ ...text, boxFill: 'transparent' }, '#ffffff')).toMatchObject({ boxFill: '#ffffff' });
  expect(withGround(text, undefined).backgroundColor).toBeUndefined();
});
