import type { CategoryNode, CategoryProduct, CategoryProductList } from '#web/api/records/files';

/** A product and the categories that lead to it, from the top down. */
export interface Selection {
  readonly path: readonly CategoryNode[];
  readonly product: CategoryProduct;
}

/** Returns the top-level choices of a category that lead to a product. */
export const firstChoices = (file: CategoryProductList): CategoryNode[] =>
  leading(Object.entries(file).map(([code, node]) => ({ ...node, code })));

/** Returns the subcategories that can be chosen. Empty if the category contains the products itself. */
export const choicesBelow = (node: CategoryNode): CategoryNode[] => leading(node.subcategories ?? []);

/** A category with one of its subcategories or products. */
export interface ChoiceBelow {
  readonly node: CategoryNode;
  readonly choice: CategoryNode | CategoryProduct;
}

/**
 * Returns the choices that can be made together with a category. A single choice isn't listed, because it is made
 * automatically.
 */
export function shortCuts(node: CategoryNode): ChoiceBelow[] {
  const choices = node.products?.length ? node.products : choicesBelow(node);
  return choices.length > 1 ? choices.map((choice) => ({ node, choice })) : [];
}

/** Returns all products of the categories without duplicates, each with its path. */
export const offersOf = (nodes: readonly CategoryNode[]): Selection[] => [
  ...new Map(nodes.flatMap((node) => offersBelow(node)).map((offer) => [offer.product.productCode, offer])).values(),
];

const offersBelow = (node: CategoryNode, way: readonly CategoryNode[] = []): Selection[] => {
  const path = [...way, node];
  if (node.products?.length) return node.products.map((product) => ({ path, product }));
  return (node.subcategories ?? []).flatMap((each) => offersBelow(each, path));
};

const leading = (nodes: readonly CategoryNode[]) => nodes.filter((node) => offersBelow(node).length);

/** Finds a product with its path. If it is in several categories, the last one is used. */
export function findProduct(nodes: readonly CategoryNode[], productCode: string): Selection | null {
  for (const node of [...nodes].reverse()) {
    const product = node.products?.find((each) => each.productCode === productCode);
    if (product) return { path: [node], product };
    const below = findProduct(node.subcategories ?? [], productCode);
    if (below) return { ...below, path: [node, ...below.path] };
  }
  return null;
}

/** Finds the selection for the category words of an address, such as "/app/photo-books/soft-cover". */
export function findByWords(nodes: readonly CategoryNode[], words: readonly string[]): Selection | null {
  const node = nodes.find(({ categoryUrl }) => words.includes(categoryUrl));
  if (!node) return null;
  const below = findByWords(choicesBelow(node), words);
  return below ? { ...below, path: [node, ...below.path] } : choose(node, 0, null);
}

/**
 * Selects a category. The previous choices below it are kept where possible, so that a landscape book stays one with
 * another cover: prefers a category with the same tag, then one that contains a product with the same tag, then the
 * first.
 */
export function choose(node: CategoryNode, level: number, before: Selection | null): Selection {
  const path = [...(before?.path.slice(0, level) ?? []), node];
  const isAlike = (product: CategoryProduct) => !!product.tag && product.tag === before?.product.tag;
  let last = node;
  for (let below = choicesBelow(last); !last.products?.length && below.length; below = choicesBelow(last)) {
    const tag = before?.path[path.length]?.tag;
    last =
      below.find((each) => !!tag && each.tag === tag) ??
      below.find((each) => offersBelow(each).some(({ product }) => isAlike(product))) ??
      below[0]!;
    path.push(last);
  }
  const products = last.products ?? [];
  return { path, product: products.find(isAlike) ?? products[0]! };
}

/** Removes a product that the shop no longer has. */
export const withoutProduct = (nodes: readonly CategoryNode[], productCode: string): CategoryNode[] =>
  leading(
    nodes.map((node) => ({
      ...node,
      products: node.products?.filter((product) => product.productCode !== productCode),
      subcategories: node.subcategories && withoutProduct(node.subcategories, productCode),
    })),
  );
