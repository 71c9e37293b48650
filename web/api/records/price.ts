import type { DecimalText, HexColour, YesNo } from './texts';

/** What a product and its options cost. A paper is listed once for each number of pages from which its price holds. */
export interface PriceLists {
  defaultProductQuantities: {
    quantity: number;
    /** At the minimum page count. */
    price: DecimalText;
    pricePerPage: DecimalText;
    isDefault: YesNo;
  }[];
  paper: {
    paperCode: string;
    paperName: string;
    paperDiscription: string;
    paperType: string;
    /** JSON text of `PaperColorSpec` or "". */
    colorCode: string;
    paperPrice: DecimalText;
    /** Per extra page. */
    additionalPrice: DecimalText;
    /** Pages from which this price holds. */
    quantity: number;
    /** Same as `quantity`. */
    minPage: number;
    isDefault: YesNo;
  }[];
  cover: {
    coverCode: string;
    coverName: string;
    coverDiscription: string;
    coverPriceString: DecimalText;
    isDefault: YesNo;
  }[];
  cases: {
    caseCode: string;
    casePrice: DecimalText;
  }[];
  envelope: {
    envelopesCode: string;
    envelopeName: string;
    description: string;
    envelopePriceString: DecimalText;
    isDefault: YesNo;
  }[];
}

/** The prices of a running promotion. */
export interface Promotion extends PriceLists {
  promoId: string;
  featureShortText: string;
}

/** One product in the price list. */
export interface ProductPriceInfo extends PriceLists {
  promoInfo: Promotion | [];
  productDetail: {
    minPage: number;
    /** Editor generation. */
    swfFile: '1.0.0' | '2.0.0' | '3.0.0';
  };
  /** "Yes": a price from. */
  price_range: YesNo;
  /** "Yes": sold only in the quantities listed. */
  isPackage: YesNo;
  /** Shipping. */
  firstPrice: DecimalText;
  categoryCode: string;
  listPriceDate: string;
  material_title: string;
  shippingGroup: string;
  /** "": no handling fee. */
  handlingGroup: string;
  zoneCountries: ZoneCountry[];
  productZone: ProductZone[];
}

/** What `colorCode` of a paper holds: how the paper looks in the preview. */
export interface PaperColorSpec {
  color: HexColour;
  baseColor: HexColour;
  roughness: number;
  metallic: number;
  clearCoat: boolean;
}

export interface ZoneCountry {
  id: string;
  code: string;
  country: string;
  /** Types joined by ",": "MAIL,MAIL-EXPRESS". */
  shippingType: string;
  minPostalLength: number;
  maxPostalLength: number;
  ISD: string;
  isAlphaNumeric: YesNo;
}

export interface ProductZone {
  countryCode: string;
  shippingType: string;
  productVat: DecimalText;
  shippingVat: DecimalText;
  firstPrice: DecimalText;
  additionalPrice: DecimalText;
  handlingFee: DecimalText;
  additionalHandlingFee: DecimalText;
  handlingVat: DecimalText;
}
