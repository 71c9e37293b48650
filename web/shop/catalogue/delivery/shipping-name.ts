import type { FindText } from '#web/core/language/find-text';

/** What a way of sending is called. Of a new one the shop may have only the whole sentence: "Premium: %d (%e to %f)". */
export function shippingName(type: string, text: FindText): string {
  const key = type.toLowerCase();
  // The names' keys keep every dash but the first.
  const label = text(`web.shipping_type_label_${key.replace('-', '_')}`);
  const sentence = text(`web.shipping_type_${key}`)?.replace(/<[^>]*>/g, '');
  return label ?? (sentence?.split(/[%:(]/)[0]?.trim() || type);
}
