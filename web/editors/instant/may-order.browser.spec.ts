import { expect, it } from 'vitest';
import { testHolder, testProduct, testProject } from '#web/document/testing';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { mayOrder } from './may-order';

it.each([
  ['whole', 'PHOTO_2', true],
  ['with one place left empty', undefined, false],
])('a wall picture is ordered: %s', async (_, currentImageName, expected) => {
  const product = testProduct('CANVAS');
  const project = testProject(product, [testHolder({ currentImageName: 'PHOTO_1' }), testHolder({ currentImageName })]);
  const session = { editor: { project: () => project }, product: () => product, ask: async () => 'order' };
  expect(await mayOrder(session as unknown as ProjectSession)).toBe(expected);
});
