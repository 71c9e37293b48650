import { application, lang, maybe, oem, post, text, upperLang } from '../operation';
import type { ProductPriceInfo } from '../records/price';
import type { ClientAvailability, EditorProductDetail, ProductDetail, ProductInformation } from '../records/product';
import type { ShippingChoice, WebPromotion } from '../records/shop';

/** Products, their prices and what may be done with them. Lists of codes are texts joined by ",". */
export const catalogue = {
  getProductDetail: post('product/productdetails', 'default', {
    langCode: lang,
    OEM: oem,
    productCode: text,
    appVersion: application,
    pageCount: maybe<number>(),
  }).answers<{ data: ProductDetail[] }>(),

  /** An unknown product answers an empty list. */
  getEditorProductDetail: post('product/geteditorproductdetail', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    appVersion: application,
    pageCount: maybe<number>(),
  }).answers<{ data: EditorProductDetail[] }>(),

  getProductInformation: post('product/productInformation', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    appVersion: application,
  }).answers<{ data: ProductInformation[] }>(),

  /** Regular prices, and those of a promotion in `promoInfo`. Without a page count: at the minimum. */
  pricelist: post('product/pricelist', 'default', (products: readonly PriceQuestion[]) => products, {
    top: { langCode: lang, OEM: oem },
  }).answers<{ data: { productInfo: Record<string, ProductPriceInfo> } }>(),

  /**
   * One entry for each line of the cart, whose codes and page counts come joined. The other way round than the price
   * list: the prices to pay, and the regular ones in `promoInfo`.
   */
  productInfoMulti: post('cart/productinfomultiple', 'default', {
    productCode: text,
    langCode: lang,
    OEM: oem,
    pageCount: text,
  }).answers<{ data: { productInfo: Record<string, ProductPriceInfo>[] } }>(),

  /** `preview` "PRINT" with an empty product code answers every print format. */
  getAlternateProducts: post('product/getaltproduct', 'default', {
    conversionGroup: maybe(''),
    oemCode: oem,
    productCode: text,
    langCode: lang,
    preview: maybe<'PRINT' | ''>(''),
  }).answers<{
    data: {
      oemProductCode: string;
      /** The group that it stands in. */
      onlineTitle: string;
      online_title: string;
      online_text: string;
      thumb_image: string;
    }[];
  }>(),

  getProductsByConversionGroup: post('product/getproductsbyconversiongroup', 'user', {
    conversionGroup: text,
    oemCode: oem,
    productCode: text,
  }).answers<{ data: string }>(),

  getProductAttributes: post('product/attributes', 'default', (productCodes: readonly string[]) =>
    Object.fromEntries(productCodes.map((code) => [code, 'online_text'])),
  ).answers<{ data: Record<string, { online_text: string }> }>(),

  getProductSetting: post('product/getsetting', 'default', { productCode: text, oemCode: oem }).answers<{
    /** JSON text of `ProductSettings`. */
    data: { settings: string }[];
  }>(),

  getAvailableEditor: post('product/availableeditors', 'default', {
    productCode: text,
    platform: text,
    oemCode: oem,
  }).answers<{
    data: {
      baseUrl: string;
      availableEditors: Partial<Record<'VIREO-PRO' | 'VIREO-LITE' | 'VIREO-INSTANT', boolean>>;
      totalTrue: number;
      Preview: string;
    };
  }>(),

  clientsavailability: post('product/clientsavailability', 'default', { productCode: text, oemCode: oem }).answers<{
    data: Record<string, ClientAvailability>;
  }>(),

  getproductShippingInfo: post('product/shippinginfo', 'default', {
    productCode: text,
    oemCode: oem,
    langCode: upperLang,
  }).answers<{
    data: ShippingChoice[];
    shippingTypes: string[];
    /** Empty: nothing is shown. */
    shippingType: string;
  }>(),

  getSubCategories: post('admin/product/getsubcategories', 'default', {
    categoryCode: 'PRINT',
    langCode: lang,
    oemCode: oem,
    appVersion: application,
  }).answers<{ data: { subcategories: SubCategory[] }[] }>(),

  getContentCategories: post('category/getContentCategories', 'default', {
    langCode: lang,
    OEM: oem,
    lastUpdateDate: 0,
    appVersion: application,
    type: text,
  }).answers(),

  getWebPromoList: post('promotion/weblist', 'default', { oemCode: oem, langCode: lang }).answers<{
    data: WebPromotion[];
  }>(),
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
