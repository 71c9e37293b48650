import type { ProductDetail } from '#web/api/records/product';
import type { ShippingChoice } from '#web/api/records/shop';
import type { FindText } from '#web/core/language/find-text';
import { customerPageCount } from '#web/document/product-rules';
import { deliveryWindow } from './delivery/delivery-window';
import { shippingName } from './delivery/shipping-name';

export interface Feature {
  readonly name: string;
  readonly value: string;
}

/** Returns the featured properties of a product, named with the texts of its category. */
export function featuresOf(detail: ProductDetail, categoryCode: string, text: FindText): Feature[] {
  return Object.entries(detail.additionalField)
    .filter(([, { featured, fieldValue }]) => featured === 'Yes' && fieldValue.trim())
    .map(([name, { fieldValue }]) => ({ name: text(`web.${categoryCode}_${name}`) ?? name, value: fieldValue }));
}

export interface ProductDelivery {
  readonly isUsual: boolean;
  readonly name: string;
  readonly price: number;
  readonly date: Date;
}

interface ShippingInfo {
  readonly data: readonly ShippingChoice[];
  readonly shippingTypes: readonly string[];
  /** The usual shipping type. Empty if the shop doesn't show any before the cart. */
  readonly shippingType: string;
}

/** Returns the ways in which a product can be sent, and when it arrives if it is ordered now. */
export function deliveriesOf(
  { data, shippingTypes, shippingType }: ShippingInfo,
  text: FindText,
  today: Date,
): ProductDelivery[] {
  return (shippingType ? shippingTypes : []).flatMap((type) => {
    const choice = data.find(({ shippingType }) => shippingType === type);
    if (!choice) return [];
    const { deliveryDays, shippingDaysOffset: productionTimeDays } = choice;
    return {
      isUsual: type === shippingType,
      name: shippingName(type, text),
      price: Number(choice.firstPrice),
      date: deliveryWindow({ productionTimeDays, deliveryDays, xmas_order_deadline: '' }, today).to,
    };
  });
}

/** Pages that the price includes, as customers count them. */
export const countedPages = ({ MinPage, preview }: Pick<ProductDetail, 'MinPage' | 'preview'>): number =>
  customerPageCount(Number(MinPage), preview);
