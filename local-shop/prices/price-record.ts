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

/**
 * Amounts are decimal texts. Only the price of the first quantity counts, because the paper rows have the price steps.
 */
export interface PriceLists {
  readonly defaultProductQuantities: readonly {
    readonly quantity: number;
    readonly price: string;
    readonly pricePerPage: string;
  }[];
  readonly paper: readonly PaperRow[];
  readonly cover: readonly { coverCode: string; coverName: string; coverPriceString: string; isDefault: string }[];
  readonly cases: readonly { caseCode: string; casePrice: string }[];
  readonly envelope: readonly {
    envelopesCode: string;
    envelopeName: string;
    envelopePriceString: string;
    isDefault: string;
  }[];
}

export interface PaperRow {
  readonly paperCode: string;
  readonly paperName: string;
  readonly paperPrice: string;
  readonly additionalPrice: string;
  /** Minimum number of copies for the row. */
  readonly quantity: number;
  readonly isDefault: string;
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
