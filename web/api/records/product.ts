import { byName, flag, listOf, maybe, number, oneOf, record, text, usually, yesNo } from '../fields';
import { productPriceInfo } from './price';
import { decimalText, fileName, wholeText } from './texts';

export const clientAvailability = record({
  Online: flag,
  Offline: flag,
  iOS: flag,
  Android: flag,
});

/** Lengths in centimetres. */
const coverDetail = record({
  coverCode: text,
  /** Followed by "-front" or "-back", this is a `layoutType`. */
  coverType: text,
  isDefault: yesNo,
  title: text,
  description: text,
  thumb: fileName,
  coverwidth: decimalText,
  coverheight: decimalText,
  coverbleed: decimalText,
  jointSetArea: decimalText,
  coverEditAreaX: decimalText,
  coverEditAreaY: decimalText,
  coverEditAreaW: decimalText,
  coverEditAreaH: decimalText,
  price: decimalText,
  spineThickness: listOf(
    record({
      minPage: number,
      maxPage: number,
      spineWidth: number,
    }),
  ),
});

/** A product on the pages of the shop. Lengths in centimetres. */
export const productDetail = record({
  productCode: text,
  status: oneOf('Yes', 'No', 'Notavailable'),
  preview: text,
  preview_type: text,
  /** "No": the product has no design and goes straight to the cart. */
  isRenderable: usually,
  /** If missing, only the editors know where the product is available. */
  availableClients: maybe(clientAvailability),
  /** The first part of a new project's name. */
  ProductCatLabelText: text,
  Width: decimalText,
  Height: decimalText,
  Bleed: decimalText,
  MinPage: number,
  maxPage: number,
  /** Page counts joined by ",". */
  PageRange: text,
  minPhotoCount: wholeText,
  maxPhotoCount: wholeText,
  DPI: wholeText,
  LDPI: wholeText,
  HDPI: wholeText,
  thumb_image: listOf(
    record({
      thumbImage: fileName,
    }),
  ),
  alt: text,
  badgeName: fileName,
  badgeNameActive: fileName,
  badgeNameInactive: fileName,
  badgeDescriptionInactive: text,
  promoBadgeImageUrl: text,
  ispromofeatureAvailable: flag,
  /** HTML. */
  promofeatureText: text,
  additionalField: byName(
    record({
      featured: yesNo,
      fieldValue: text,
    }),
  ),
  isPackage: yesNo,
  showminPageLabelValue: flag,
  idpageGroupCode: text,
  /** Theme code or "". */
  defaultTheme: text,
  isShowDesignPages: oneOf('false', 'true'),
  isThemeAllowed: oneOf('true', 'false'),
  showDesignPopup: flag,
  printEndSheets: flag,
  coverDetails: listOf(coverDetail),
  priceDefault: productPriceInfo,
});
export type ProductDetail = typeof productDetail.value;

/** A product in the editors. Lengths in centimetres. */
export const editorProductDetail = record({
  id: text,
  productCode: text,
  productName: text,
  online_text: text,
  ProductCat: text,
  /** Label on the tab of a print format. */
  dropdown_menu_txt: text,
  preview: text,
  preview_type: text,
  unit: oneOf('cm'),
  Width: decimalText,
  Height: decimalText,
  Bleed: decimalText,
  /** Page offset in the mask picture. */
  MinWidth: decimalText,
  MinHeight: decimalText,
  /** Size of the mask picture. */
  MaxWidth: decimalText,
  MaxHeight: decimalText,
  MinPage: number,
  MaxPage: number,
  /** Page counts joined by ",". */
  PageRange: text,
  minPhotoCount: wholeText,
  maxPhotoCount: wholeText,
  DPI: wholeText,
  LDPI: wholeText,
  HDPI: wholeText,
  OutputDPI: number,
  layoutGroupCode: text,
  idpageGroupCode: text,
  /** Theme code or "". */
  defaultTheme: text,
  showDesignPopup: flag,
  additionalField: record({
    online_text: record({
      fieldValue: text,
    }),
    online_title: record({
      fieldValue: text,
    }),
  }),
  coverDetails: listOf(coverDetail),
  priceDefault: productPriceInfo,
  /** JSON text of `ProductSettings`. */
  settings: text,
});
export type EditorProductDetail = typeof editorProductDetail.value;

/** A product in lists and in the cart. */
export const productInformation = record({
  productCode: text,
  isRenderable: usually,
  ProductCat: text,
  ProductCatSubLabelText: text,
  online_text: text,
  preview: text,
  badgeName: fileName,
  badgeNameActive: fileName,
  badgeNameInactive: fileName,
  /** "%d" stands for a date. */
  badgeDescription: text,
  badgeDescriptionInactive: text,
  /** "YYYY/MM/DD" or "". */
  calculateFromDate: text,
});
export type ProductInformation = typeof productInformation.value;
