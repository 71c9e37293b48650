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
  /** Label of the next choice, once this one is made. */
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
  /** Code of the node that it belongs to. */
  ProductSubCat: text,
  online_title: text,
  dropdown_menu_txt: text,
  preview: text,
  tag: text,
  /** Page counts joined by ",". */
  PageRange: text,
  MinPage: number,
  /** For folded cards the seventh and eighth letter tell how: "LF" at the side, "TF" at the top. */
  preview_type: text,
  isRenderable: usually,
  mobile_model: text,
  thumb_image: fileName,
});
export type CategoryProduct = typeof categoryProduct.value;

/** A node has either products or further nodes, four levels at most. */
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
  /** While it is chosen the picture with "_active" before the extension is shown. */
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

/** The categories below one of the menu, by their codes. */
export const categoryProductList = byName(categoryNode);
export type CategoryProductList = typeof categoryProductList.value;
