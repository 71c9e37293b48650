import { Given, listOf, maybe, number, oneOf, record, type RecordOf, text, yesNo } from '../fields';
import { decimalText } from './texts';
import type { HexColour } from './texts';

/** Prices of a product and its options. A paper has one entry for each number of copies from which it changes. */
const priceListsFields = {
  defaultProductQuantities: listOf(
    record({
      quantity: number,
      /** At the minimum page count. */
      price: decimalText,
      pricePerPage: decimalText,
      isDefault: yesNo,
    }),
  ),
  paper: listOf(
    record({
      paperCode: text,
      paperName: text,
      paperDiscription: text,
      paperType: text,
      /** JSON text of `PaperColorSpec` or "". */
      colorCode: text,
      paperPrice: decimalText,
      /** Per extra page. */
      additionalPrice: decimalText,
      /** Number of copies from which this price applies. */
      quantity: number,
      /** Same as `quantity`. */
      minPage: number,
      isDefault: yesNo,
    }),
  ),
  cover: listOf(
    record({
      coverCode: text,
      coverName: text,
      coverDiscription: text,
      coverPriceString: decimalText,
      isDefault: yesNo,
    }),
  ),
  cases: listOf(
    record({
      caseCode: text,
      casePrice: decimalText,
    }),
  ),
  envelope: listOf(
    record({
      envelopesCode: text,
      envelopeName: text,
      description: text,
      envelopePriceString: decimalText,
      isDefault: yesNo,
    }),
  ),
};
export type PriceLists = RecordOf<typeof priceListsFields>;

/** The prices of a running promotion. */
const promotion = record({
  ...priceListsFields,
  promoId: text,
  featureShortText: text,
});
export type Promotion = typeof promotion.value;

const zoneCountry = record({
  id: text,
  code: text,
  country: text,
  /** Types joined by ",", such as "MAIL,MAIL-EXPRESS". The shop may also send a list. */
  shippingType: new Given((value) => text.read(Array.isArray(value) ? value.join(',') : value)),
  minPostalLength: number,
  maxPostalLength: number,
  ISD: text,
  isAlphaNumeric: yesNo,
});
export type ZoneCountry = typeof zoneCountry.value;

const productZone = record({
  // A missing price doesn't mean 0: the cart uses a default instead.
  countryCode: text,
  shippingType: text,
  productVat: maybe(decimalText),
  shippingVat: maybe(decimalText),
  firstPrice: maybe(decimalText),
  additionalPrice: maybe(decimalText),
  handlingFee: maybe(decimalText),
  additionalHandlingFee: maybe(decimalText),
  handlingVat: maybe(decimalText),
});
export type ProductZone = typeof productZone.value;

/** One product in the price list. */
export const productPriceInfo = record({
  ...priceListsFields,
  promoInfo: new Given((value): Promotion | [] =>
    value && typeof value === 'object' && !Array.isArray(value) ? promotion.read(value) : [],
  ),
  productDetail: record({
    minPage: number,
    /** Editor generation. */
    swfFile: oneOf('3.0.0', '2.0.0', '1.0.0'),
  }),
  /** "Yes": the price is a starting price. */
  price_range: yesNo,
  /** "Yes": sold only in the quantities listed. */
  isPackage: yesNo,
  /** Shipping. */
  firstPrice: decimalText,
  categoryCode: text,
  listPriceDate: text,
  material_title: text,
  shippingGroup: text,
  /** "": no handling fee. */
  handlingGroup: text,
  zoneCountries: listOf(zoneCountry),
  productZone: listOf(productZone),
});
export type ProductPriceInfo = typeof productPriceInfo.value;

/** The content of a paper's `colorCode`: how the paper looks in the preview. */
export interface PaperColorSpec {
  color: HexColour;
  baseColor: HexColour;
  roughness: number;
  metallic: number;
  clearCoat: boolean;
}
