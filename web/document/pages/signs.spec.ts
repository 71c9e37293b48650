import { expect, it } from 'vitest';
import { roleBox } from '../layout/add-role-text';
import { checkOrder } from '../order-check';
import { testContext, testProduct, testProject, testText } from '../testing';

it('a footer stands above the maker’s sign, and words under it are named before ordering', () => {
  const signs = { 'TEST_backpagelogo.png': { left: 0.4, top: 0.9, width: 0.2, height: 0.05 } };
  const product = testProduct('CANVAS', { signs });
  const last = (objects: Parameters<typeof testProject>[1]) => testProject(product, [testText('Vorn')], objects);
  const project = last([]);
  const box = roleBox({ project, product, page: project.pages[1]!, side: 'left' }, 'footer');
  const found = (changes: object) => {
    const words = testText('Mit ganz viel Liebe', { textAlign: 'center', boxFill: 'transparent', ...changes });
    return checkOrder(last([words]), testContext('CANVAS', { product })).map(({ objects }) => objects[0]!.case);
  };
  expect(found(box)).toEqual([]);
  expect(found({ ...box, top: 19.3 })).toEqual(['underSign']);
});
