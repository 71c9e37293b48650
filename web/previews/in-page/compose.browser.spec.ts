import { expect, test } from 'vitest';
import { testBackground, testContext, testPage, testProduct, testProject } from '#web/document/testing';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawInPage } from './compose';

const folders = { RESOURCE_URL_AMAZON: '', RESOURCE_URL_AMAZON_LAMDA: '', RESOURCE_CONTAINER: '', PROJECT_NORMAL: '' };
const pictures = new Pictures({ ...folders, oemCode: '' });

test.each([
  ['a portrait print among landscape ones', { width: 15, height: 10 }, { width: 10, height: 15 }],
  [
    'a print of variable length',
    { previewType: 'VARIABLE', width: 18, height: 13, minWidth: 13, minHeight: 13, maxWidth: 26, maxHeight: 13 },
    { width: 20, height: 13 },
  ],
])('shows %s in its own shape', async (_, changes, size) => {
  const product = testProduct('PRINT', { bleed: 0, ...changes });
  const page = { ...testPage(product, 0), ...size };
  const project = {
    ...testProject(product),
    pages: [{ ...page, objects: [testBackground(page, { fill: '#aa0000' })] }],
  };
  const target = document.createElement('canvas');
  await drawInPage(target, 0, project, testContext('PRINT', { product }), pictures, { width: 100 });
  expect(target.width / target.height).toBeCloseTo(size.width / size.height, 1);
  expect([...target.getContext('2d')!.getImageData(50, 40, 1, 1).data]).toEqual([170, 0, 0, 255]);
});
