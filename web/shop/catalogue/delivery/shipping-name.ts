import type { FindText } from '#web/core/language/find-text';

/**
 * Returns the name of a shipping type. For a new type, the shop may only have a whole sentence such as "Premium: %d (%e
 * to %f)".
 */
export function shippingName(type: string, text: FindText): string {
  const key = type.toLowerCase();
  // In the text keys of the names, only the first dash is an underscore.
  const label = text(`web.shipping_type_label_${key.replace('-', '_')}`);
  const sentence = text(`web.shipping_type_${key}`)?.replace(/<[^>]*>/g, '');
  return label ?? (sentence?.split(/[%:(]/)[0]?.trim() || type);
}
