/*
 * Checks that fitText keeps texts within the area for words and remembers the size from which a
 * text has shrunk. The first test measures the fitted lines against the edges of the area, and the
 * second passes each result on as the former record of the next call.
 */
import { expect, test } from 'vitest';
import { SPINE_TEXT, type Text } from '#web/document/project';
import { testText } from '#web/document/testing';
import { fitText } from './fit-text';
import { textLayout, textSize } from './text-layout';

const area = { left: 1, top: 1, width: 18, height: 18 };
const long = 'Three weeks by the sea with grandma and grandpa. '.repeat(12);
/**
 * This place reaches down to 19.3, but the area ends at 19, so the lines have to keep clear of the
 * lower part of their own box.
 */
const footer = { left: 1, top: 17.3, width: 10, height: 2, textType: 'footer', boxFill: 'transparent' };
const note = { left: 17, top: 2, width: 1.5, height: 1.5, textType: 'stickyNote', boxFill: '#fff59d' };

test.each([
  ['the text of a spine stays on one line', { text: 'Summer\nby the sea', name: SPINE_TEXT, width: 3 }, { lines: 1 }],
  ['a footer ends before the trim edge', { ...footer, text: 'Thank\nyou\nall' }, { lines: 3, bottom: 19 }],
  ['a title without a box ends on its page', { text: long, top: 14, width: 12, fontSize: 40 }, { bottom: 19 }],
  ['a long word ends on its page', { text: 'Midsummernight'.repeat(3), fontSize: 40 }, { end: 19 }],
  ['a long word on a small note ends on its page', { ...note, text: 'Midsummernight'.repeat(3) }, { end: 19 }],
])('%s', (_, changes, expected: { lines?: number; bottom?: number; end?: number }) => {
  const fitted = fitText(testText('', changes as Partial<Text>), area, { typing: 'elsewhere' });
  const { lines } = textLayout(fitted, 'canvas');
  // The lines are centred in a box.
  const { height } = textSize({ ...fitted, boxFill: undefined });
  expect(lines).toHaveLength(expected.lines ?? lines.length);
  expect(fitted.top + (fitted.height + height) / 2).toBeLessThan((expected.bottom ?? 99) + 0.01);
  expect(fitted.left + fitted.width).toBeLessThan((expected.end ?? 99) + 0.01);
});

test('a text that has shrunk grows again with fewer words, until another size is chosen', () => {
  const fit = (text: Text, former?: Text) => fitText(text, area, { typing: 'elsewhere' }, former);
  const few = { ...testText('Thank you'), ...footer, fontSize: 18 };
  const much = fit({ ...few, text: long }, few);
  expect(much.fontSize).toBeLessThan(18);
  expect(fit({ ...much, text: few.text }, much).fontSize).toBe(18);
  // The size differs from that of the former record, so the remembered 18 is dropped and 7 becomes
  // the size to which the text may grow back.
  const smaller = fit({ ...much, fontSize: 7 }, much);
  expect(fit({ ...smaller, text: few.text }, smaller).fontSize).toBe(7);
});
