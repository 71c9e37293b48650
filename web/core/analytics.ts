import { signal } from '@angular/core';
import { services } from './edition/environment';
import type { Order, ShopEvent, SoldItem } from './services/shop-events';

/** Whether events in the shop are tracked. If not, nothing is recorded and no tracking code is loaded. */
export const isMeasured = !!services.tagManager && !window.phoneShell;

const measuring = () => import('./services/tag-manager');

/** Loads the tag manager, which records the page visit by itself. */
export async function startMeasuring(): Promise<void> {
  if (isMeasured) (await measuring()).startTagManager();
}

/** Whether customers are asked for consent to third-party services. */
export const asksForConsent = !!services.consentManager;

const asked = signal(0);
/** Changes whenever the customer is asked for consent again. */
export const consentRequests = asked.asReadonly();

/** Discards the customer's consent and asks again. */
export async function askForConsent(): Promise<void> {
  const { forgetServices, tellService } = await import('./services/service-frame');
  await forgetServices();
  asked.update((times) => times + 1);
  if (isMeasured) (await measuring()).startTagManager(true);
  else await tellService({});
}

export async function noteEvent(event: Readonly<Record<string, unknown>>): Promise<void> {
  if (isMeasured) (await measuring()).note(event);
}

/** Records an event about products, with names and prices from the catalogue and no data of the customer. */
export async function noteProducts(event: ShopEvent, items: readonly SoldItem[], order?: Order): Promise<void> {
  if (isMeasured) (await measuring()).pushProducts(event, items, order);
}
