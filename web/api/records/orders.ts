import type { FileName, YesNo } from './texts';

export interface OrderListEntry {
  ID: string;
  OrderNumber: string;
  appVersion: string;
  /** Shown as it is. */
  date: string;
  consumerOrderStatusCode: string;
  /** Status in the list. */
  consumerOrderStatusKeyValue: string;
  /** Status in the detail. */
  consumerOrderStatus: string;
  /** "SH": shipped. */
  orderStatus: string;
  showInvoiceLink: boolean;
  /** "": no invoice. */
  orderInvoiceAvailableDate: string;
  totalAmount: number;
  albumData: {
    online_text: string;
    imageUrl: string;
    previewURL: string;
    isIPL: boolean;
    appVersion: string;
    isRenderable: YesNo;
    productCode: string;
    Preview: string;
    albumcode: string;
    thumbName: FileName;
  }[];
  paymentType: 'instant' | 'repayment' | '';
  /** Still to pay. */
  paidAmount: number;
  currencyCode: string;
  PaymentMethod: string;
  BillCountry: string;
  isPickup: YesNo;
  isHideInvoiceBtn: boolean;
}

/** A line of an order; the first one also carries the addresses. */
export interface OrderLine {
  OrderNumber: string;
  albumCode: string;
  productCode: string;
  online_text: string;
  preview: string;
  preview_type: string;
  appVersion: string;
  quantity: number;
  unitPrice: number;
  totalPrice: number;
  /** Page count. */
  page: string;
  totalImages: number;
  totalPrints: number;
  paperCode: string;
  paperName: string;
  /** List of the papers offered. */
  availablePaper: unknown[];
  coverCode: string;
  envelopesCode: string;
  caseCode: string;
  /** Project name. */
  productName: string;
  isRenderable: YesNo;
  thumbName: FileName;
  /** "YYYY-MM-DD HH:mm". */
  addDate: string;
  finalUploadDate: string;
  /** A link when it has "https". */
  trackingNumber: string;
  productStatus: string;
  productionChanged: 'true' | '';
  isPickup: YesNo;
  ShipGender: string;
  ShipFirstName: string;
  ShipLastName: string;
  ShipCompany: string;
  ShipAddress1: string;
  ShipAddress2: string;
  ShipZip: string;
  ShipCity: string;
  ShipCountryName: string;
  ShipPhone: string;
  ShipEmail: string;
  BillGender: string;
  BillFirstName: string;
  BillLastName: string;
  BillCompany: string;
  BillAddress1: string;
  BillAddress2: string;
  BillZip: string;
  BillCity: string;
  BillCountryName: string;
  BillPhone: string;
  BillEmail: string;
}

/** A line of an order as it is put into the cart again. The cart prices the options itself. */
export interface ReorderCartItem {
  albumCode: string;
  quantity: number;
  productCode: string;
  projectPrice: number;
  paperCode: string;
  coverCode: string;
  envelopesCode: string;
  caseCode: string;
  paperPrice: '0.00';
  coverPrice: '0.00';
  envelopesPrice: '0.00';
  casePrice: '0.00';
  totalImages: number;
  totalPrints: number;
  /** Number of the former order. */
  reorderId: string;
}
