/*
 * Checks that an empty holder keeps a wall picture from being ordered.
 */
import { expect, it } from 'vitest';
import { testHolder, testProduct, testProject } from '#web/document/testing';
import { testSession } from '#web/editors/shared/testing';
import { mayOrder } from './may-order';

// The first holder has a photo in both cases, so the second one decides. Every question is
// answered with "order", so a refusal can't come from the customer's answer.
it.each([
  ['whole', 'PHOTO_2', true],
  ['not with an empty holder', undefined, false],
])('allows ordering a wall picture: %s', async (_, currentImageName, expected) => {
  const product = testProduct('CANVAS');
  const project = testProject(product, [testHolder({ currentImageName: 'PHOTO_1' }), testHolder({ currentImageName })]);
  const session = testSession({ editor: { project: () => project }, product: () => product, ask: async () => 'order' });
  expect(await mayOrder(session)).toBe(expected);
});
