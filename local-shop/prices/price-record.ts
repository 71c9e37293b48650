import type { OptionKind, options } from './options';

/** A product's prices for the cart. The prices to pay are at the top level, the regular prices in `promoInfo`. */
export interface PriceRecord extends PriceLists {
  /** The regular prices while a promotion runs, otherwise an empty list. */
  readonly promoInfo: PriceLists | readonly [];
  readonly productDetail: { readonly minPage: number };
  /** "Yes": sold only in the quantities listed. */
  readonly isPackage: 'Yes' | 'No';
  readonly categoryCode: string;
  readonly shippingGroup: string;
  readonly handlingGroup: string;
  readonly productZone: readonly ProductZone[];
}

/** One price step of an option, with its names in `options`. Only papers have several steps and `additionalPrice`. */
export type OptionRow<Kind extends OptionKind = OptionKind> = Readonly<
  Record<(typeof options)[Kind]['code' | 'price'], string>
> & {
  readonly isDefault: string;
  readonly additionalPrice?: string;
  /** Minimum number of copies for the row. */
  readonly quantity?: number;
};

type OptionLists = { readonly [Kind in OptionKind]: readonly OptionRow<Kind>[] };

/**
 * Amounts are decimal texts. Only the price of the first quantity counts, because the paper rows have the price steps.
 */
export interface PriceLists extends OptionLists {
  readonly defaultProductQuantities: readonly {
    readonly quantity: number;
    readonly price: string;
    readonly pricePerPage: string;
  }[];
  readonly cases: readonly { caseCode: string; casePrice: string }[];
}

export interface ProductZone {
  readonly countryCode: string;
  readonly shippingType: string;
  readonly productVat: string;
  readonly firstPrice: string;
  readonly additionalPrice: string;
  readonly handlingFee: string;
  readonly additionalHandlingFee: string;
}
