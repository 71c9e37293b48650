import { localizedUrl } from '#web/core/edition/globals';
import type { Bill } from './bill';

/** Keys of what a payment leaves behind while the customer is on a bank's page. */
const kept = ['orderNo', 'paymentType', 'paymentData', 'MD'] as const;

/** What the way back from a bank's page tells of the payment, in the fields in which the shop is asked about it. */
export interface PaymentReturn {
  readonly redirectResult?: string;
  readonly payload?: string;
  readonly md?: string;
  readonly pares?: string;
}

/** A whole address of this program. Providers put their result into its query, before the "#". */
export const returnUrl = (route: string): string => `${location.origin}${location.pathname}#${localizedUrl(route)}`;

/** Remembers what is being paid, for whatever happens to this page meanwhile. */
export function keepForReturn({ orderNumber, paymentType }: Bill): void {
  localStorage.setItem('orderNo', orderNumber);
  if (paymentType) localStorage.setItem('paymentType', paymentType);
  else localStorage.removeItem('paymentType');
}

/** The order that was being paid when the page was left. */
export const orderUnderWay = (): string => localStorage.getItem('orderNo') ?? '';

export function forgetPayment(): void {
  for (const key of kept) localStorage.removeItem(key);
}

/**
 * Reads the result of a payment from the address: from its query where a browser went back by itself, from that of the
 * route where the host of the program led the way.
 */
export function readReturn(search: string, hash: string, keptMd = localStorage.getItem('MD')): PaymentReturn | null {
  const asked = new URLSearchParams(search);
  const inRoute = new URLSearchParams(hash.split('?')[1] ?? '');
  const value = (name: string) => asked.get(name) || inRoute.get(name) || undefined;
  const [redirectResult, pares, payload] = [value('redirectResult'), value('PaRes'), value('payload')];
  if (redirectResult) return { redirectResult };
  if (pares) return { pares, md: value('MD') ?? keptMd ?? '', payload: localStorage.getItem('paymentData') ?? '' };
  return payload ? { payload } : null;
}

/** Takes the result out of the address, so that loading the page again doesn't ask for it again. */
export function cleanAddress(): void {
  history.replaceState(history.state, '', location.pathname + location.hash.split('?')[0]);
}
