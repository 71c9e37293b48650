import { editions } from '#editions/editions';
import { cartSlug } from '#editions/pages';
import { routeAddress } from './routes';

/** Every address with which a payment provider sends a customer back has this parameter. */
export const paymentSign = 'redirectResult';

/**
 * The cart's address when a payment provider sends the customer back with a result, which the cart then completes.
 * Undefined for every other address, so for the cart itself.
 */
export function paymentReturn(
  target: string,
  appUrl: string,
  oemCode: string,
  /** Of the customer's language: "/nch/fr". */
  languagePrefix = '',
): string | undefined {
  if (!URL.canParse(target) || new URL(target).origin === appUrl) return undefined;
  const result = new URL(target).searchParams.get(paymentSign);
  if (result === null) return undefined;
  const edition = editions.find((each) => each.oemCode === oemCode.toUpperCase());
  const slug = edition ? cartSlug(edition) : 'warenkorb';
  return routeAddress(appUrl, `${languagePrefix}/app/${slug}?redirectResult=${encodeURIComponent(result)}`);
}
