import { DateFormat } from '#editions/dates';
import { formatPrice } from '#editions/prices';
import { byOption, optionCodes } from '#web/api/options';
import { roundToCents } from '#web/api/price';
import type { OrderLine, OrderListEntry, ReorderCartItem } from '#web/api/records/orders';
import { hasEditor, isDiscontinued } from '#web/api/stored-projects';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { shownPhone } from '../addresses/address-records';
import { postalLines } from '../addresses/postal-lines';

const { AMAZON_IMAGE_FOLDER_PATH, THUMB_BUCKET, oemCode } = EnvironmentConfig;

/** Formats "2026-12-28 09:15" for the customer. */
export function placedAt(addDate: string): string {
  const time = new Date(addDate.replace(' ', 'T'));
  if (isNaN(time.getTime())) return addDate;
  return new DateFormat(dateLocale, { dateStyle: 'long', timeStyle: 'short' }).format(time);
}

/**
 * Formats a price in the currency of the order. Prices in the shop's own currency, or without one, look the same as
 * everywhere in the shop.
 */
export const priceIn = (currency: string, amount: number): string =>
  !currency || currency === EnvironmentConfig.currency
    ? formatPrice(amount, EnvironmentConfig)
    : new Intl.NumberFormat(dateLocale, { style: 'currency', currency }).format(amount);

/** Whether a project was made with the older desktop program. This program can't open or reorder such projects. */
export const isFromOlderProgram = (appVersion: string): boolean => appVersion.includes('Qarnet');

const paymentNames: readonly [RegExp, string][] = [
  [/^paypal/i, 'web.checkout_payment_paypal_btn'],
  [/^invoice/i, 'web.checkout_payment_invoice_btn'],
  [/^prepayment/i, 'web.checkout_payment_prepayment_btn'],
  [/^(in-)?shop/i, 'web.checkout_payment_inshop_btn'],
  [/^(paygate|sepa)/i, 'web.checkout_payment_sepa_btn'],
  [/^(scheme|stripe|card)/i, 'web.checkout_stripe_payment_cta'],
];

/** Returns the text key of the payment method, if customers know it by name. */
export const paymentName = (method: string): string | undefined =>
  paymentNames.find(([pattern]) => pattern.test(method))?.[1];

/** Icons and colours for the status of an order. Unknown statuses have none. */
export const orderSteps: Readonly<Partial<Record<string, { icon: string; tone: string }>>> = {
  INP: { icon: 'clipboard-check', tone: 'brand' },
  IP: { icon: 'printer', tone: 'brand' },
  SH: { icon: 'truck-delivery', tone: 'ok' },
  CANCELLED: { icon: 'x', tone: 'quiet' },
};

interface OrderSums {
  readonly shipping: number;
  readonly transactionTotal: number;
}

type Pictured = Pick<OrderLine, 'isRenderable' | 'preview' | 'productCode' | 'albumCode' | 'thumbName'>;

/**
 * Returns the picture of a line: the product if it has no design, a standard picture for prints, otherwise the
 * customer's project.
 */
export function orderedPicture({ isRenderable, preview, productCode, albumCode, thumbName }: Pictured): string {
  if (isRenderable === 'No')
    return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${AMAZON_IMAGE_FOLDER_PATH}${productCode}product_preview.png`;
  if (isSoldByPrint(preview))
    return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${oemCode}/web-assets/${productCode}-cart-thumb.png`;
  return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${THUMB_BUCKET}${albumCode}/Thumb/${thumbName}`;
}

/**
 * Returns the ordered quantity of a line. Prints are counted individually as in the cart, everything else by copies.
 */
export const quantityOf = (line: Pick<OrderLine, 'preview' | 'quantity' | 'totalPrints'>): number =>
  isSoldByPrint(line.preview) ? line.totalPrints : line.quantity;

/** Returns the number of photos on the pages. 0 for prints, because their number already says it. */
export const photoCountOf = (line: Pick<OrderLine, 'preview' | 'totalImages'>): number =>
  isSoldByPrint(line.preview) ? 0 : line.totalImages;

/** Whether the shop is waiting for a bank transfer. */
export const awaitsTransfer = ({ PaymentMethod, paidAmount }: OrderListEntry): boolean =>
  /^prepayment/i.test(PaymentMethod) && paidAmount > 0;

/** Whether the customer can still cancel an order, because it isn't printed yet. */
export const canCancel = (order: OrderListEntry): boolean =>
  order.consumerOrderStatusCode === 'INP' || awaitsTransfer(order);

/** Whether to show the paper, which is only of interest if there was a choice. */
export const showsPaper = ({ paperName, availablePaper }: Pick<OrderLine, 'paperName' | 'availablePaper'>): boolean =>
  !!paperName && availablePaper.length > 1;

export const canOrderAgain = ({
  appVersion,
  productStatus,
}: Pick<OrderLine, 'appVersion' | 'productStatus'>): boolean =>
  !isFromOlderProgram(appVersion) && !isDiscontinued(productStatus);

/** Whether an ordered project can be copied and edited. Prints have to be selected again. */
export const canCopyOrdered = ({
  appVersion,
  isRenderable,
  preview,
}: Pick<OrderLine, 'appVersion' | 'isRenderable' | 'preview'>): boolean =>
  hasEditor({ appVersion }) && isRenderable === 'Yes' && productKind(preview) !== 'PRINT';

/** Text key of the program with which a project was made, by how its version begins. */
export function madeWith(appVersion: string): string {
  const programs = {
    ONL: 'web',
    EDIT: 'web',
    DEZUR: 'web',
    VIREO: 'web',
    iOS: 'ios',
    And: 'android',
    SQ: 'sheet_wise',
  };
  const [, kind = 'offline'] = Object.entries(programs).find(([start]) => appVersion.startsWith(start)) ?? [];
  return `web.my_cart_soft_client_desc_${kind}`;
}

export const reorderItems = (lines: readonly OrderLine[]): ReorderCartItem[] =>
  lines.filter(canOrderAgain).map((line) => ({
    albumCode: line.albumCode,
    quantity: line.quantity,
    productCode: line.productCode,
    projectPrice: line.unitPrice,
    ...optionCodes(line),
    ...byOption('cartPrice', () => '0.00' as const),
    caseCode: line.caseCode,
    casePrice: '0.00',
    totalImages: line.totalImages,
    totalPrints: line.totalPrints,
    reorderId: line.OrderNumber,
  }));

/**
 * Returns the costs and discounts between the products and the total. The shop only provides the postage. If more was
 * paid, the rest is for packaging, otherwise it is a discount of a voucher or for pickup.
 */
export function extrasOf(lines: readonly OrderLine[], { shipping, transactionTotal }: OrderSums) {
  const products = lines.reduce((sum, { totalPrice }) => sum + totalPrice, 0);
  const rest = roundToCents(transactionTotal - products - shipping);
  const rows = [
    { text: 'web.checkout_shipping_sub_total', amount: shipping },
    { text: rest > 0 ? 'web.checkout_handling_sub_total' : 'web.myorders_discount', amount: rest },
  ];
  return rows.filter(({ amount }) => amount);
}

/** Returns an address from an order if the program may open it. */
export function safeLink(address: string | undefined, protocols: readonly string[] = ['https:']): string | null {
  const url = URL.canParse(address ?? '') ? new URL(address!) : null;
  return url && protocols.includes(url.protocol) ? url.href : null;
}

export interface OrderAddress {
  readonly title: string;
  /** Text key. */
  readonly salutation: string;
  readonly rows: readonly string[];
}

const salutations: Readonly<Record<string, string>> = { Male: 'male', Female: 'female' };

/** Returns the shipping or pickup address of an order, and its billing address. */
export const addressesOf = (line: OrderLine): readonly OrderAddress[] =>
  (['Ship', 'Bill'] as const).map((kind) => {
    const title = line.isPickup === 'Yes' ? 'web.checkout_address_pickup_title' : 'web.myorders_shipping_address';
    const rows = [
      [line[`${kind}FirstName`], line[`${kind}LastName`]],
      [line[`${kind}Company`]],
      ...postalLines({
        street: line[`${kind}Address1`],
        houseNumber: line[`${kind}Address2`],
        zip: line[`${kind}Zip`],
        city: line[`${kind}City`],
        country: line[`${kind}CountryName`],
      }).map((text) => [text]),
      [line[`${kind}CountryName`]],
      [shownPhone(line[`${kind}Phone`])],
      [line[`${kind}Email`]],
    ];
    return {
      title: kind === 'Ship' ? title : 'web.myorders_billing_address',
      salutation: `web.address_gender_${salutations[line[`${kind}Gender`]] ?? 'neutral'}`,
      rows: rows.map((words) => words.filter(Boolean).join(' ')).filter(Boolean),
    };
  });
