import { yes } from '../fields';
import { categories, type Category, type CategoryNode } from './categories';
import { products } from './products/products';
import { isOnSale } from './records';
import { say } from './words';

/** Codes of the products that are sold below a node of the category tree. */
export const productsBelow = (category: string, node: CategoryNode): string[] =>
  node.nodes
    ? node.nodes.flatMap((each) => productsBelow(category, each))
    : Object.keys(products).filter((code) => {
        const product = products[code]!;
        return product.category === category && product.node === node.code && !product.gone;
      });

const isOffered = (category: string, node: CategoryNode): boolean =>
  productsBelow(category, node).some((code) => isOnSale(products[code]!));

/** The categories and nodes with products that can be ordered. Some products have no editor yet. */
export const offeredCategories: readonly Category[] = categories
  .map((category) => ({ ...category, nodes: category.nodes?.filter((node) => isOffered(category.code, node)) }))
  .filter(({ nodes }) => nodes?.length);

/**
 * The nodes of a category with their products, by code. Categories that aren't offered are included, because their
 * pages still exist.
 */
export function categoryFile(code: string, language: string): Record<string, unknown> | undefined {
  const category = [...offeredCategories, ...categories].find((each) => each.code === code);
  return (
    category?.nodes && Object.fromEntries(category.nodes.map((node) => [node.code, record(category, node, language)]))
  );
}

function record(category: Category, node: CategoryNode, language: string): Record<string, unknown> {
  const name = say(node.name, language);
  const address = say(node.url, language);
  return {
    code: node.code,
    labelText: name,
    onlineTitle: name,
    online_title: name,
    breadcrumb_text: name,
    nextCatTitle: say(node.next, language),
    categoryUrl: address,
    URL: address,
    preview: category.preview,
    tag: node.code,
    isDropdown: yes(node.dropdown),
    thumb_image: `${node.code.toLowerCase()}.svg`,
    ...(node.nodes
      ? { subcategories: node.nodes.map((below) => record(category, below, language)) }
      : { products: productsBelow(category.code, node).map((code) => entry(code, language)) }),
  };
}

function entry(productCode: string, language: string) {
  const product = products[productCode]!;
  const short = say(product.short, language);
  return {
    productCode,
    ProductSubCat: product.node,
    online_title: short,
    dropdown_menu_txt: short,
    preview: product.kind,
    tag: product.tag,
    PageRange: product.pages.join(','),
    MinPage: product.pages[0]!,
    preview_type: product.type ?? 'FIX',
    isRenderable: yes(!product.plain),
    mobile_model: '',
    thumb_image: `${productCode}-1.jpg`,
  };
}

/** The header's menu, with absolute addresses for its pictures. */
export function menuFile(store: string, oemCode: string, language: string): Record<string, unknown>[] {
  return offeredCategories.map((category) => {
    const nodes = category.nodes ?? [];
    const name = say(category.name, language);
    const address = say(category.url, language);
    const products = (node: CategoryNode) =>
      productsBelow(category.code, node).map((productCode) => ({ productCode, URL: say(node.url, language) }));
    return {
      code: category.code,
      labelText: name,
      label: name,
      nextCatTitle: say(category.next, language),
      categoryUrl: address,
      langCode: language.toUpperCase(),
      preview: category.preview,
      isMenu: 'Yes',
      isDropdown: 'No',
      thumb_image: `${category.picture}.jpg`,
      fullSrc: `${store}productCategories/${oemCode}/thumb/300/${category.picture}.jpg`,
      breadcrumb_text: '',
      more_info: '',
      subcategories: nodes.map((node) => ({
        code: node.code,
        preview: category.preview,
        categoryUrl: say(node.url, language),
        categoryProduct: products(node),
      })),
      categoryProduct: nodes.flatMap(products),
      dropDownItems: [
        {
          data: nodes.map((node) => ({
            label: say(node.name, language),
            link: `${address.slice(1)}?product=${productsBelow(category.code, node)[0]}`,
          })),
        },
      ],
    };
  });
}
