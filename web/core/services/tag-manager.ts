/*
 * Sends entries for the tag manager's dataLayer list through the shared service frame. Every event
 * passes through note, which makes sure that the start entry goes first.
 */
import { EnvironmentConfig, services } from '../edition/environment';
import { tellService } from './service-frame';
import { type Order, type ShopEvent, shopEvent, type SoldItem } from './shop-events';

let hasStarted = false;

/**
 * After forgetServices has dropped the shared frame, hasStarted is still true, so a new frame gets
 * the start entry only with isAnew.
 */
export function startTagManager(isAnew = false): void {
  if (hasStarted && !isAnew) return;
  hasStarted = true;
  push({ 'gtm.start': Date.now(), event: 'gtm.js' });
}

export function note(event: Readonly<Record<string, unknown>>): void {
  startTagManager();
  // Clears the products of the previous event.
  if (event['ecommerce']) push({ ecommerce: null });
  push({ ...event, custom_event_id: Date.now() * 1000 });
}

export function pushProducts(event: ShopEvent, items: readonly SoldItem[], order?: Order): void {
  note({ event, ecommerce: shopEvent(event, items, EnvironmentConfig, order) });
}

const push = (entry: object): void => void tellService({ script: services.tagManager!, entries: { dataLayer: entry } });
