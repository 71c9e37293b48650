/*
 * Checks `tonesOf` on a few grey pixels, where a single one exceeds the share that may be lost.
 */
import { expect, it } from 'vitest';
import { tonesOf } from './enhance';

const picture = (...tones: readonly number[]) => ({
  data: new Uint8ClampedArray(tones.flatMap((tone) => [tone, tone, tone, 255])),
});

// The clamped array stores 25.5 as 26; fog stops at the limit.
it.each([
  ['a dull photo', picture(25.5, 102, 153, 229.5), { dark: 26 / 255, bright: 230 / 255 }],
  ['a photo that has all tones already', picture(0, 100, 255), { dark: 0, bright: 1 }],
  ['fog', picture(120, 130), { dark: 0.15, bright: 0.85 }],
])('finds the tones of %s', (_, pixels, tones) => expect(tonesOf(pixels)).toEqual(tones));
