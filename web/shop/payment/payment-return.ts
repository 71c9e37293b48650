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
  readonly paymentMethod?: string;
}

/** A whole address of this program. Providers put their result into its query, before the "#". */
export const returnUrl = (route: string): string => `${location.origin}${location.pathname}#${localizedUrl(route)}`;

export function keepForReturn({ orderNumber, paymentType }: Pick<Bill, 'orderNumber' | 'paymentType'>): void {
  localStorage.setItem('orderNo', orderNumber);
  if (paymentType) localStorage.setItem('paymentType', paymentType);
  else localStorage.removeItem('paymentType');
}

/** The order that was being paid when the page was left. */
export const orderUnderWay = (): string => localStorage.getItem('orderNo') ?? '';

export function forgetPayment(): void {
  for (const key of kept) localStorage.removeItem(key);
}

/** Reads the result of a payment from the query of the route. */
export function readReturn(hash: string, keptMd = localStorage.getItem('MD')): PaymentReturn | null {
  const asked = new URLSearchParams(hash.split('?')[1] ?? '');
  const value = (name: string) => asked.get(name) || undefined;
  const [redirectResult, pares, payload] = [value('redirectResult'), value('PaRes'), value('payload')];
  const paymentMethod = value('paym');
  if (redirectResult) return { redirectResult };
  if (pares)
    return {
      pares,
      md: value('MD') ?? keptMd ?? '',
      payload: localStorage.getItem('paymentData') ?? '',
      paymentMethod,
    };
  return payload ? { payload, paymentMethod } : null;
}

const phoneReturnKey = 'MOBILEAPP_REDIRECTURL';
const results = ['redirectResult', 'payload', 'PaRes', 'MD', 'paym'];

/** The router keeps only what stands behind the "#", so a result in front of it has to move there before it starts. */
export function moveResult(): void {
  // A phone's app kept the address at which the bank's page ended.
  const address = new URL(localStorage.getItem(phoneReturnKey) ?? location.href);
  localStorage.removeItem(phoneReturnKey);
  const found = [...address.searchParams].filter(([name]) => results.includes(name));
  if (!found.length) return;
  const [route = '', asked = ''] = (address.hash || location.hash || '#/').split('?');
  const query = new URLSearchParams([...new URLSearchParams(asked), ...found]);
  history.replaceState(history.state, '', `${location.pathname}${route}?${query}`);
}

/** Takes the result out of the address, so that loading the page again doesn't ask for it again. */
export function cleanAddress(): void {
  history.replaceState(history.state, '', location.pathname + location.hash.split('?')[0]);
}
