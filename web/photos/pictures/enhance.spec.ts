import { expect, it } from 'vitest';
import { tonesOf } from './enhance';

const picture = (...tones: readonly number[]) => ({
  data: new Uint8ClampedArray(tones.flatMap((tone) => [tone, tone, tone, 255])),
});

it.each([
  ['a dull photo', picture(51, 102, 153, 204), { dark: 0.2, bright: 0.8 }],
  ['one that has all tones already', picture(0, 100, 255), { dark: 0, bright: 1 }],
  ['fog', picture(120, 130), { dark: 0.25, bright: 0.75 }],
])('finds the tones of %s', (_, pixels, tones) => expect(tonesOf(pixels)).toEqual(tones));
