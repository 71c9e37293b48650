import { Given, listOf, maybe, number, record, type RecordOf, text, yesNo } from '../fields';
import { byOptionKind, type OptionKind, productOptions } from '../options';
import { decimalText } from './texts';
import type { HexColour } from './texts';

const optionFields = record({
  code: text,
  name: text,
  description: text,
  price: decimalText,
  /** Per extra page, or per print. */
  additionalPrice: decimalText,
  /** Number of copies or prints from which these prices apply. */
  quantity: number,
  /** JSON text of a paper's `PaperColorSpec` or "". */
  colorCode: text,
  isDefault: yesNo,
});
export type PricedOption = typeof optionFields.value;

/** An option in the price list, where each kind of option has its own names for the same fields. */
export const pricedOption = (kind: OptionKind): Given<PricedOption> => {
  const { code, name, about, price } = productOptions[kind];
  return new Given((value) => {
    const raw = (value ?? {}) as Readonly<Record<string, unknown>>;
    return optionFields.read({ ...raw, code: raw[code], name: raw[name], description: raw[about], price: raw[price] });
  });
};

/** Prices of a product and its options. An option has one entry for each number of copies from which it changes. */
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
  ...byOptionKind((kind) => listOf(pricedOption(kind))),
  cases: listOf(
    record({
      caseCode: text,
      casePrice: decimalText,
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
