import { byName, given, listOf, maybe, number, record, text } from '../fields';
import { application, lang, oem, read, upperLang } from '../operation';
import { productPriceInfo } from '../records/price';
import { clientAvailability, editorProductDetail, productDetail, productInformation } from '../records/product';
import { shippingChoice, webPromotion } from '../records/shop';

/** The shop's names for the editors. */
export type ShopEditor = 'VIREO-PRO' | 'VIREO-LITE' | 'VIREO-INSTANT';

/** The simple and the instant editor open every product that the shop offers in one of them. */
export const SIMPLE_EDITORS: readonly ShopEditor[] = ['VIREO-LITE', 'VIREO-INSTANT'];

/** Products, their prices and their editors. Lists of codes are joined by ",". */
export const catalogue = {
  getProductDetail: read('product/productdetails', 'default', {
    langCode: lang,
    OEM: oem,
    productCode: text,
    appVersion: application,
    pageCount: maybe<number>(),
  }).answers({ data: listOf(productDetail) }),

  /** For an unknown product, the list is empty. */
  getEditorProductDetail: read('product/geteditorproductdetail', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    appVersion: application,
    pageCount: maybe<number>(),
  }).answers({ data: listOf(editorProductDetail) }),

  getProductInformation: read('product/productInformation', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    appVersion: application,
  }).answers({ data: listOf(productInformation) }),

  /** Regular prices, with those of a promotion in `promoInfo`. Without a page count, the prices are for the minimum. */
  pricelist: read('product/pricelist', 'default', (products: readonly PriceQuestion[]) => products, {
    top: { langCode: lang, OEM: oem },
  }).answers({ data: record({ productInfo: byName(productPriceInfo) }) }),

  /**
   * Returns one entry for each line of the cart. Product codes and page counts are joined by ",". Unlike in
   * `pricelist`, the entries hold the prices to pay, and `promoInfo` holds the regular ones.
   */
  productInfoMulti: read('cart/productinfomultiple', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    pageCount: text,
  }).answers({ data: record({ productInfo: listOf(byName(productPriceInfo)) }) }),

  /** With `preview` "PRINT" and an empty product code, returns all print formats. */
  getAlternateProducts: read('product/getaltproduct', 'default', {
    conversionGroup: maybe(''),
    oemCode: oem,
    productCode: text,
    langCode: lang,
    preview: maybe<'PRINT' | ''>(''),
  }).answers({
    data: listOf(
      record({
        oemProductCode: text,
        /** The group that the product belongs to. */
        onlineTitle: text,
        online_title: text,
        online_text: text,
        thumb_image: text,
      }),
    ),
  }),

  getProductsByConversionGroup: read('product/getproductsbyconversiongroup', 'user', {
    conversionGroup: text,
    oemCode: oem,
    productCode: text,
  }).answers({ data: text }),

  getProductAttributes: read('product/attributes', 'default', (productCodes: readonly string[]) =>
    Object.fromEntries(productCodes.map((code) => [code, 'online_text'])),
  ).answers({ data: byName(record({ online_text: text })) }),

  getProductSetting: read('product/getsetting', 'default', { productCode: text, oemCode: oem }).answers({
    /** JSON text of `ProductSettings`. */
    data: listOf(record({ settings: text })),
  }),

  getAvailableEditor: read('product/availableeditors', 'default', {
    productCode: text,
    platform: text,
    oemCode: oem,
  }).answers({
    data: record({
      baseUrl: text,
      availableEditors: given<Partial<Record<ShopEditor, boolean>>>(),
      totalTrue: number,
      Preview: text,
    }),
  }),

  clientsavailability: read('product/clientsavailability', 'default', { productCode: text, oemCode: oem }).answers({
    data: byName(clientAvailability),
  }),

  getproductShippingInfo: read('product/shippinginfo', 'default', {
    productCode: text,
    oemCode: oem,
    langCode: upperLang,
  }).answers({
    data: listOf(shippingChoice),
    shippingTypes: listOf(text),
    /** Empty: nothing is shown. */
    shippingType: text,
  }),

  getSubCategories: read('admin/product/getsubcategories', 'default', {
    categoryCode: 'PRINT',
    langCode: lang,
    oemCode: oem,
    appVersion: application,
  }).answers({ data: listOf(record({ subcategories: listOf(given<SubCategory>()) })) }),

  getContentCategories: read('category/getContentCategories', 'default', {
    langCode: lang,
    OEM: oem,
    lastUpdateDate: 0,
    appVersion: application,
    type: text,
  }).answers(),

  getWebPromoList: read('promotion/weblist', 'default', { oemCode: oem, langCode: lang }).answers({
    data: listOf(webPromotion),
  }),
};

export interface PriceQuestion {
  readonly productCode: string;
  readonly type?: 'editor';
  readonly pageCount?: number;
  readonly quantity: number;
}

interface SubCategory {
  code: string;
  categoryProduct: string;
  subcategories?: SubCategory[];
}
