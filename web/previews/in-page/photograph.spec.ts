import { expect, test } from 'vitest';
import { testContext, testProduct, testProject } from '#web/document/testing';
import { productLayersOf } from './photograph';

test('shows a project without a paper on the default paper of its product', () => {
  const paper = { name: '', description: '' };
  const papers = [
    { ...paper, code: 'MATT', isDefault: false },
    { ...paper, code: 'SILK', isDefault: true },
  ];
  const product = testProduct('CANVAS', { papers });
  expect(productLayersOf(testProject(product), testContext('CANVAS', { product }), 0).mask).toBe('TEST_SILK_mask.png');
});

test('shows each card of a set like the first one', () => {
  const product = testProduct('CARD-SINGLE', { pageRange: [2, 4] });
  const project = testProject(product, [], [], [], []);
  const files = project.pages.map(
    (_, index) => productLayersOf(project, testContext('CARD-SINGLE', { product }), index).mask,
  );
  expect(files).toEqual(['TEST_mask_1.png', 'TEST_mask_2.png', 'TEST_mask_1.png', 'TEST_mask_2.png']);
});
