import { expect, it } from 'vitest';
import { isStepDone } from './advent';
import { testHolder, testProduct, testProject, testText } from './testing';

const filled = testHolder({ currentImageName: 'PHOTO_1' });
const empty = testHolder();
const signed = testText('Clara');
const blank = testText('', { pt: 'Your name' });

it.each([
  ['a title picture', [[filled], [empty], [blank]], 0, true],
  ['doors without their pictures', [[filled], [filled, empty], [blank]], 1, false],
  ['doors behind an empty front', [[empty], [filled], [blank]], 1, false],
  ['a back that nobody has signed', [[filled], [filled], [blank]], 2, false],
  ['a calendar with all that belongs to it', [[filled], [filled], [signed]], 2, true],
] as const)('%s: step done or not', (_, pages, index, expected) => {
  expect(isStepDone(testProject(testProduct('ADVENTSCAL'), ...pages), index)).toBe(expected);
});
