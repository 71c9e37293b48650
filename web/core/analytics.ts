import { signal } from '@angular/core';
import { services } from './edition/environment';
import type { Order, ShopEvent, SoldItem } from './services/shop-events';

/** Whether the edition measures what happens in its shop. Without that, nothing is noted and nothing of it loaded. */
export const isMeasured = !!services.tagManager && !window.phoneShell;

const measuring = () => import('./services/tag-manager');

/** Loads the tag manager, which notes the visit by itself. */
export async function startMeasuring(): Promise<void> {
  if (isMeasured) (await measuring()).startTagManager();
}

/** Whether customers decide what other services hear. */
export const asksForConsent = !!services.consentManager;

const asked = signal(0);
/** Changes when the customer decides anew. */
export const visitorAsked = asked.asReadonly();

/** Forgets what the customer has decided, and asks again. */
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

/** Notes what became of products: names and prices of the catalogue, nothing of the customer's. */
export async function noteProducts(event: ShopEvent, items: readonly SoldItem[], order?: Order): Promise<void> {
  if (isMeasured) (await measuring()).pushProducts(event, items, order);
}
