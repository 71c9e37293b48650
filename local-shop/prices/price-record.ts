/** A product's prices as the catalogue keeps them for the cart: what is paid in front, the regular price in `promoInfo`. */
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

/** Amounts are decimal texts. Only the first quantity's price counts: paper rows carry the steps. */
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
  /** Number of copies from which the row holds. */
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
