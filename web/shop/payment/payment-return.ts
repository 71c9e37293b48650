import { localizedUrl } from '#web/core/edition/globals';
import { keepValue, keptValue } from '#web/core/kept-values';
import type { Bill } from './bill';

/** The result of a payment with which a bank's page returns, in the fields that the shop expects. */
export interface PaymentReturn {
  readonly redirectResult?: string;
  readonly payload?: string;
  readonly md?: string;
  readonly pares?: string;
  readonly paymentMethod?: string;
}

/** Returns the full address of a route. Payment providers add their result to its query, before the "#". */
export const returnUrl = (route: string): string => `${location.origin}${location.pathname}#${localizedUrl(route)}`;

export function keepForReturn({ orderNumber, paymentType }: Pick<Bill, 'orderNumber' | 'paymentType'>): void {
  keepValue('orderNo', orderNumber);
  keepValue('paymentType', paymentType || null);
}

/** The order that was being paid when the page was left. */
export const orderUnderWay = (): string => keptValue('orderNo') ?? '';

export function forgetPayment(): void {
  for (const key of ['orderNo', 'paymentType'] as const) keepValue(key, null);
  for (const key of ['paymentData', 'MD']) localStorage.removeItem(key);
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

/**
 * Moves the result of a payment behind the "#" before the router starts, because the router only keeps that part of the
 * address.
 */
export function moveResult(): void {
  // A phone app stores the address at which the bank's page ended.
  const address = new URL(localStorage.getItem(phoneReturnKey) ?? location.href);
  localStorage.removeItem(phoneReturnKey);
  const found = [...address.searchParams].filter(([name]) => results.includes(name));
  if (!found.length) return;
  const [route = '', asked = ''] = (address.hash || location.hash || '#/').split('?');
  const query = new URLSearchParams([...new URLSearchParams(asked), ...found]);
  history.replaceState(history.state, '', `${location.pathname}${route}?${query}`);
}

/** Removes the result from the address, so that reloading the page doesn't request it again. */
export function cleanAddress(): void {
  history.replaceState(history.state, '', location.pathname + location.hash.split('?')[0]);
}
