import { expect, it } from 'vitest';
import { completed } from './after-change';
import { newProject } from './new-project';
import { takeOver } from './layout/change-product';
import { spineTextOf } from './pages/spine';
import { testContext, testProduct } from './testing';

it('a book that becomes a thicker product of the same length has room on its spine', () => {
  const [cover] = testProduct('PHOTOBOOK').covers;
  const spineThickness = [{ minPage: 1, maxPage: 160, spineWidth: 0.3 }];
  const thin = testContext('PHOTOBOOK', {
    product: testProduct('PHOTOBOOK', { covers: [{ ...cover!, spineThickness }] }),
  });
  const context = testContext('PHOTOBOOK');
  const before = newProject(thin, { pageCount: 26 });
  const after = completed(takeOver(before, thin.product, context), before, context);
  expect([before, after].map(({ pages }) => !!spineTextOf(pages[0]!))).toEqual([false, true]);
});
