/*
 * Checks the words and tones that colourName gives to sample colours, and that coloursByName keeps
 * the palette's names distinct.
 */
import { expect, it } from 'vitest';
import { colorPalette } from '#web/core/edition/palette';
import { colourName, coloursByName } from './colour-names';

it.each([
  ['#ffffff', 'white'],
  ['#000000', 'black'],
  ['#7d7d7d', 'grey'],
  ['#6b7280', 'grey'],
  ['#ffed00', 'yellow'],
  ['#f29400', 'orange'],
  ['#6b4307', 'dark brown'],
  ['#e2001a', 'red'],
  ['#f7c8d4', 'light pink'],
  ['#172983', 'blue'],
  ['#bce4f7', 'light blue'],
  ['#00a2a3', 'turquoise'],
  ['#c1dec2', 'light green'],
  ['#80215c', 'pink'],
])('%s is called %s', (colour, name) => {
  // For example, #6b4307 has hue 36 and lightness 0.22, so dark orange becomes "dark brown".
  const { word, tone = '' } = colourName(colour);
  expect(`${tone} ${word}`.trim()).toBe(name);
});

it('gives every colour of the palette a different name', () => {
  // Keeping key and values in the result makes names differ by tone too.
  const names = coloursByName(colorPalette, (key, values) => key + JSON.stringify(values ?? ''));
  expect(new Set(names.values()).size).toBe(colorPalette.length);
});
