import type { DateText, FileName, YesNo } from './texts';

/** A line of the cart. */
export interface CartItem {
  /** Sent back as `cartId`. */
  id: number;
  productCode: string;
  /** The product code for a product without design. */
  albumCode: string;
  thumbName: FileName;
  appVersion: string;
  previewURL: string;
  quantity: number;
  pageCount: number;
  totalPrints: number;
  totalImages: number;
  paperCode: string;
  coverCode: string;
  envelopesCode: string;
  caseCode: string;
  paper: {
    /** "": not chosen. */
    DisplayCoverName: string;
  }[];
  cover: {
    /** "": not chosen. */
    DisplayCoverName: string;
  }[];
  allowChangePaper: YesNo;
  allowChangeCover: YesNo;
  allowChangeCase: YesNo;
  allowChangeEnvelopes: YesNo;
  productionTimeDays: number;
  deliveryDays: number;
  xmas_order_deadline: DateText;
  isOptimize: 'Yes' | 'No' | '';
  productStatus: 'Active' | 'Inactive' | 'Notavailable';
  /** 0 for lines made by the editors. */
  envelopesPrice: number;
  projectName: string;
  productionChanged: 'true' | '';
  /** Product code or "". */
  conversionProduct: string;
}

/** A line as it is put into the cart. The shop prices it itself, so the prices sent are 0. */
export interface EditorCartItem {
  productCode: string;
  /** The product code for a product without design. */
  albumCode: string;
  quantity: number;
  projectPrice: number;
  coverCode: string;
  coverPrice: number;
  total: number;
  paperCode: string;
  paperPrice: number;
  caseCode: string;
  casePrice: number;
  envelopesCode: string;
  envelopesPrice: number;
  /** Only from the simple editor. */
  pageCount?: number;
  totalImages: number;
  totalPrints: number;
  /** Order number, only when ordering again. */
  reorderId?: string;
}

export interface PickupLocation {
  id: string;
  firstName: string;
  lastName: string;
  gender: string;
  company: string;
  street: string;
  houseNumber: string;
  zipcode: string;
  city: string;
  countryName: string;
  phone: string;
  email: string;
  emailText: string;
  description: string;
  /** Percent. */
  shippingDiscount: number;
}

/** A line as a coupon is checked on it. */
export interface CouponLine {
  albumCode: string;
  quantity: number;
  productCode: string;
  projectPrice: number;
  paperCode: string;
  paperPrice: number;
  coverCode: string;
  coverPrice: number;
  envelopesCode: string;
  envelopesPrice: number;
  total: number;
  caseCode: string;
  casePrice: number;
  totalPrints: number;
  shipping: number;
  handling: number;
  listPriceDate: string;
  projectAdditionalPagePrice: number;
  /** Only with a promotion. */
  promoPrice?: number;
}

/** What a coupon takes off a line. */
export interface CouponDiscount {
  productCode: string;
  couponDiscount: number;
  pageDiscount: number;
  shippingDiscount: number;
  handlingDiscount: number;
}

/** A line as it is ordered. Prices are those of the whole line, but `envelopesPrice` is that of each. */
export interface OrderedItem {
  cartId: number;
  albumCode: string;
  productCode: string;
  quantity: number;
  /** Without extra pages and envelopes. */
  projectPrice: number;
  projectAdditionalPagePrice: number;
  envelopesPrice: number;
  preview: string;
  totalPrints: number;
  couponDiscount: number;
  pageDiscount: number;
}
