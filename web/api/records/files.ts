import { byName, Given, given, listOf, maybe, record, type RecordOf, text, yesNo, number, usually } from '../fields';
import { fileName } from './texts';

const menuProduct = record({
  productCode: text,
  URL: text,
});

/** A category of the header's menu. */
export const menuCategory = record({
  code: text,
  label: text,
  labelText: text,
  /** Label of the next choice after this category is selected. */
  nextCatTitle: text,
  categoryUrl: text,
  langCode: text,
  preview: text,
  isMenu: yesNo,
  isDropdown: yesNo,
  thumb_image: fileName,
  /** Whole address of the picture. */
  fullSrc: text,
  subcategories: listOf(record({ code: text, preview: text, categoryUrl: text, categoryProduct: listOf(menuProduct) })),
  categoryProduct: listOf(menuProduct),
  dropDownItems: listOf(record({ data: listOf(record({ label: text, link: text })) })),
});
export type MenuCategory = typeof menuCategory.value;

const categoryProduct = record({
  productCode: text,
  /** Code of the category that the product belongs to. */
  ProductSubCat: text,
  online_title: text,
  dropdown_menu_txt: text,
  preview: text,
  tag: text,
  /** Page counts joined by ",". */
  PageRange: text,
  MinPage: number,
  /** For folded cards, the seventh and eighth letters tell where the fold is: "LF" at the side, "TF" at the top. */
  preview_type: text,
  isRenderable: usually,
  mobile_model: text,
  thumb_image: fileName,
});
export type CategoryProduct = typeof categoryProduct.value;

/** A category has either products or subcategories, at most four levels deep. */
const categoryFields = {
  code: text,
  labelText: text,
  onlineTitle: text,
  online_title: text,
  breadcrumb_text: text,
  nextCatTitle: text,
  categoryUrl: text,
  URL: text,
  preview: text,
  tag: text,
  isDropdown: yesNo,
  /** While the category is selected, the picture with "_active" before its extension is shown. */
  thumb_image: fileName,
  products: maybe(listOf(categoryProduct)),
};
export interface CategoryNode extends RecordOf<typeof categoryFields> {
  subcategories?: CategoryNode[];
}
const categoryNode: Given<CategoryNode> = record({
  ...categoryFields,
  subcategories: maybe(listOf(new Given((value): CategoryNode => categoryNode.read(value)))),
});

export const projectImageList = record({
  albumName: maybe(text),
  /** By stored name. */
  images: byName(given<unknown>()),
  imagesSequence: listOf(text),
});
export type ProjectImageList = typeof projectImageList.value;

/** The subcategories of a category in the menu, by code. */
export const categoryProductList = byName(categoryNode);
export type CategoryProductList = typeof categoryProductList.value;
