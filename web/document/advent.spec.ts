/*
 * Runs small calendars, each given as the objects of its pages, through `isStepDone` and compares
 * the answer for one page index.
 */
import { expect, it } from 'vitest';
import { isStepDone } from './advent';
import { testHolder, testProduct, testProject, testText } from './testing';

const filled = testHolder({ currentImageName: 'PHOTO_1' });
const empty = testHolder();
const signed = testText('Clara');
const blank = testText('', { pt: 'Your name' });

// Index 0 passes although later pages are unfinished. The blank text matters only at index 2, the
// last page, where nothing may be left.
it.each([
  ['a title picture', [[filled], [empty], [blank]], 0, true],
  ['doors without pictures', [[filled], [filled, empty], [blank]], 1, false],
  ['doors behind an empty front', [[empty], [filled], [blank]], 1, false],
  ['a back without a name', [[filled], [filled], [blank]], 2, false],
  ['a complete calendar', [[filled], [filled], [signed]], 2, true],
] as const)('knows whether a step of an advent calendar is done: %s', (_, pages, index, expected) => {
  expect(isStepDone(testProject(testProduct('ADVENTSCAL'), ...pages), index)).toBe(expected);
});
