import { editions } from '#editions/editions';
import { cartSlug } from '#editions/pages';
import { routeAddress } from './routes';

/** The parameter that every return address of a payment provider contains. */
export const paymentSign = 'redirectResult';

/**
 * Returns the address of the cart when a payment provider sends the customer back with a result. The cart then
 * completes the payment. Returns undefined for all other addresses, including the cart itself.
 */
export function paymentReturn(
  target: string,
  appUrl: string,
  oemCode: string,
  /** Route prefix of the customer's language, for example "/nch/fr". */
  languagePrefix = '',
): string | undefined {
  if (!URL.canParse(target) || new URL(target).origin === appUrl) return undefined;
  const result = new URL(target).searchParams.get(paymentSign);
  if (result === null) return undefined;
  const edition = editions.find((each) => each.oemCode === oemCode.toUpperCase());
  const slug = edition ? cartSlug(edition) : 'warenkorb';
  return routeAddress(appUrl, `${languagePrefix}/app/${slug}?redirectResult=${encodeURIComponent(result)}`);
}
