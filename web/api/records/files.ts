import type { FileName, YesNo } from './texts';

/** A category of the header's menu. */
export interface MenuCategory {
  code: string;
  label: string;
  labelText: string;
  /** Label of the next choice, once this one is made. */
  nextCatTitle: string;
  categoryUrl: string;
  langCode: string;
  preview: string;
  isMenu: YesNo;
  isDropdown: YesNo;
  thumb_image: FileName;
  /** Whole address of the picture. */
  fullSrc: string;
  subcategories: { code: string; preview: string; categoryUrl: string; categoryProduct: MenuProduct[] }[];
  categoryProduct: MenuProduct[];
  dropDownItems: { data: { label: string; link: string }[] }[];
}

interface MenuProduct {
  productCode: string;
  URL: string;
}

/** The categories below one of the menu, by their codes. */
export type CategoryProductList = Record<string, CategoryNode>;

/** A node has either products or further nodes, four levels at most. */
export interface CategoryNode {
  code: string;
  labelText: string;
  onlineTitle: string;
  online_title: string;
  breadcrumb_text: string;
  nextCatTitle: string;
  categoryUrl: string;
  URL: string;
  preview: string;
  tag: string;
  isDropdown: YesNo;
  /** While it is chosen the picture with "_active" before the extension is shown. */
  thumb_image: FileName;
  subcategories?: CategoryNode[];
  products?: CategoryProduct[];
}

export interface CategoryProduct {
  productCode: string;
  /** Code of the node that it belongs to. */
  ProductSubCat: string;
  online_title: string;
  dropdown_menu_txt: string;
  preview: string;
  tag: string;
  /** Page counts joined by ",". */
  PageRange: string;
  MinPage: number;
  /** For folded cards the seventh and eighth letter tell how: "LF" at the side, "TF" at the top. */
  preview_type: string;
  isRenderable: YesNo;
  mobile_model: string;
  thumb_image: FileName;
}

export interface ProjectImageList {
  albumName?: string;
  /** By stored name. */
  images: Record<string, unknown>;
  imagesSequence: string[];
}
