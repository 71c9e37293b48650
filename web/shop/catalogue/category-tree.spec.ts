/*
 * Checks how products are found in a tree of categories and how a choice carries over to another
 * category. All cases share one small tree, built by node and reduced by firstChoices, and compare
 * results as a flat list of codes that ends with the product.
 */
import { expect, it } from 'vitest';
import type { CategoryNode, CategoryProductList } from '#web/api/records/files';
import { choose, findProduct, firstChoices } from './category-tree';

/** Creates a category. "A:wide" stands for a product with the code A and the tag "wide". */
const node = (tag: string, ...below: (string | CategoryNode)[]) => {
  // Texts become products and objects become subcategories, so "H1:square" gives the productCode
  // H1 with the tag square.
  const products = below
    .filter((each) => typeof each === 'string')
    .map((each) => ({ productCode: each.split(':')[0], tag: each.split(':')[1] }));
  const subcategories = below.filter((each) => typeof each !== 'string');
  // Without products the length 0 is spread, which adds nothing, so the category has no products
  // field at all.
  return { code: tag, tag, ...(products.length && { products }), subcategories } as unknown as CategoryNode;
};

/**
 * EMPTY and the "none" nodes lead to no product and must be left out. H2 is in HARD and in DEEP,
 * to show which place wins.
 */
const file: CategoryProductList = {
  HARD: node('HARD', 'H1:square', 'H2:wide'),
  EMPTY: node('EMPTY', node('none')),
  SOFT: node('SOFT', node('none'), node('glossy', 'S1:square'), node('matt', 'S2:high', 'S3:wide')),
  DEEP: node('DEEP', node('matt', node('thin', node('light', 'D1:wide', 'H2:wide')))),
};
const roots = firstChoices(file);
const at = (code: string) => findProduct(roots, code)!;
const way = ({ path, product }: ReturnType<typeof at>) => [...path.map(({ code }) => code), product.productCode];

it('offers only categories that lead to a product, each once', () =>
  expect(roots.map(({ code }) => code)).toEqual(['HARD', 'SOFT', 'DEEP']));

it.each([
  ['a product in a category at the fourth level', 'D1', ['DEEP', 'matt', 'thin', 'light', 'D1']],
  ['the later place of a product in two categories', 'H2', ['DEEP', 'matt', 'thin', 'light', 'H2']],
])('finds %s', (_, code, expected) => expect(way(at(code))).toEqual(expected));

it('finds nothing for an unknown product', () => expect(findProduct(roots, 'X')).toBeNull());

// Each row names the product chosen before, the category chosen now, its level and the expected
// way. From S1 to matt at level 1, SOFT is kept from the old path; nothing in matt is square, so
// its first product S2 is taken.
it.each([
  ['a product with the same tag', 'S3', 'HARD', 0, ['HARD', 'H2']],
  ['a category with the same tag', 'D1', 'SOFT', 0, ['SOFT', 'matt', 'S3']],
  ['a category that has such a product', 'H1', 'SOFT', 0, ['SOFT', 'glossy', 'S1']],
  ['the first product if nothing matches', 'S2', 'HARD', 0, ['HARD', 'H1']],
  ['the levels before the changed one', 'S1', 'matt', 1, ['SOFT', 'matt', 'S2']],
] as const)('keeps the previous choice as far as possible: %s', (_, before, code, level, expected) => {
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
