import { expect, it } from 'vitest';
import type { CategoryNode, CategoryProductList } from '#web/api/records/files';
import { choose, findProduct, firstChoices } from './category-tree';

/** Creates a category. "A:wide" stands for a product with the code A and the tag "wide". */
const node = (tag: string, ...below: (string | CategoryNode)[]) => {
  const products = below
    .filter((each) => typeof each === 'string')
    .map((each) => ({ productCode: each.split(':')[0], tag: each.split(':')[1] }));
  const subcategories = below.filter((each) => typeof each !== 'string');
  return { code: tag, tag, ...(products.length && { products }), subcategories } as unknown as CategoryNode;
};

const file: CategoryProductList = {
  HARD: node('HARD', 'H1:square', 'H2:wide'),
  EMPTY: node('EMPTY', node('none')),
  SOFT: node('SOFT', node('none'), node('glossy', 'S1:square'), node('matt', 'S2:high', 'S3:wide')),
  DEEP: node('DEEP', node('matt', node('thin', node('light', 'D1:wide', 'H2:wide')))),
};
const roots = firstChoices(file);
const at = (code: string) => findProduct(roots, code)!;
const way = ({ path, product }: ReturnType<typeof at>) => [...path.map(({ code }) => code), product.productCode];

it('offers only what leads to a product, each category once', () =>
  expect(roots.map(({ code }) => code)).toEqual(['HARD', 'SOFT', 'DEEP']));

it.each([
  ['a product at the fourth level', 'D1', ['DEEP', 'matt', 'thin', 'light', 'D1']],
  ['a product in two places: the later one', 'H2', ['DEEP', 'matt', 'thin', 'light', 'H2']],
])('finds %s', (_, code, expected) => expect(way(at(code))).toEqual(expected));

it('finds no product that is not there', () => expect(findProduct(roots, 'X')).toBeNull());

it.each([
  ['the product keeps its tag', 'S3', 'HARD', 0, ['HARD', 'H2']],
  ['the category keeps its tag', 'D1', 'SOFT', 0, ['SOFT', 'matt', 'S3']],
  ['without that tag, a category with such a product', 'H1', 'SOFT', 0, ['SOFT', 'glossy', 'S1']],
  ['nothing alike: the first', 'S2', 'HARD', 0, ['HARD', 'H1']],
  ['a later level leaves those before it', 'S1', 'matt', 1, ['SOFT', 'matt', 'S2']],
] as const)('carries the choice over: %s', (_, before, code, level, expected) => {
  const nodes = level ? roots.find((each) => each.code === 'SOFT')!.subcategories! : roots;
  expect(
    way(
      choose(
        nodes.find((each) => each.code === code)!,
        level,
        at(before),
      ),
    ),
  ).toEqual(expected);
});
