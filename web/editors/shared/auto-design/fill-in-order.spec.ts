/*
 * Runs `fillImageBySequence` on an advent calendar with one holder on its first page, three on the
 * second and none on the third, then compares the photos page by page.
 */
import { expect, it } from 'vitest';
import type { Project } from '#web/document/project';
import { testHolder, testPhoto, testProduct, testProject } from '#web/document/testing';
import { testSession } from '../testing';
import { DesignMemory } from './design-memory';
import { fillImageBySequence } from './fill-in-order';

it.each([
  ['one for each door, so that none is empty', 'abc', 'a bca'],
  ['one for each door and the front', 'abcd', 'a bcd'],
  ['each one once, if there are fewer than doors', 'ab', 'a b'],
])('fills an advent calendar with photos: %s', async (_, names, expected) => {
  const product = testProduct('ADVENTSCAL');
  const holders = (count: number) => Array.from({ length: count }, (_each, left) => testHolder({ left }));
  let project = testProject(product, holders(1), holders(3), []);
  const memory = new DesignMemory();
  const session = testSession({
    editor: {
      project: () => project,
      // Keeps each changed project, so that the later `project()` call sees the filled holders.
      change: (_step: string, change: (before: Project) => Project) => void (project = change(project)),
    },
    photos: { of: () => names.split('').map((name) => testPhoto(name)) },
    product: () => product,
    // A set order rules out the program's own choice, so `fillPlaces` skips the analysis.
    wish: () => ({ order: names.split('') }),
    get: () => memory,
  });
  await fillImageBySequence(session);
  const shown = project.pages.map(({ objects }) =>
    objects.map((object) => ('currentImageName' in object && object.currentImageName) || '').join(''),
  );
  // With `abc`, three photos meet four holders, so `a` is repeated last: `a bca`.
  expect(shown.join(' ').trim()).toBe(expected);
});
