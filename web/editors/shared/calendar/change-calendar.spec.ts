/*
 * Checks when changeCalendar asks before a shorter calendar drops a month. A photo, words or a
 * sticker on the lost page bring up the question, while objects that the program placed itself
 * don't.
 */
import { expect, it } from 'vitest';
import type { CalendarRange, PageObject } from '#web/document/project';
import { newBackground, newMonthGrid, newOwnClipart } from '#web/document/templates';
import { testHolder, testPage, testProduct, testProject, testText } from '#web/document/testing';
import { testSession } from '../testing';
import { changeCalendar } from './change-calendar';

const product = testProduct('WALLCALENDAR');
const box = { left: 0, top: 0, width: 5, height: 5 };
const range: CalendarRange = {
  first: { year: 2027, month: 0 },
  last: { year: 2027, month: 1 },
  language: 'DE',
  holidays: 'DE',
  entries: [],
};

it.each<[string, PageObject, boolean]>([
  ['a photo', testHolder({ currentImageName: 'PHOTO' }), true],
  ['words', testText('Mein Mai'), true],
  ['a sticker', newOwnClipart('star.png', box), true],
  ['only what the program put there', testHolder(), false],
  ['a background of its design', newBackground(testPage(product, 1, []), 'spread'), false],
])('asks before a shorter calendar loses a month with %s: %s', async (_, object, isAsked) => {
  const month = () => newMonthGrid('plain', box);
  const project = { ...testProject(product, [], [month()], [month(), object]), calendar: range };
  let question = '';
  // The answer is undefined, which isn't 'shorten', and loadTexts reports a failure. Every case
  // therefore ends before the project would change, and only the question is observed.
  const session = testSession({
    ask: async ({ title }: { title: string }) => void (question = title),
    editor: { project: () => project, settle: () => {} },
    months: { loadTexts: async () => false },
    product: () => product,
    toasts: { error: () => {} },
  });
  // January and February 2027 shrink to January, so the last page, which holds the object of the
  // case, is lost.
  await changeCalendar(session, { ...range, last: range.first });
  expect(!!question).toBe(isAsked);
});
