import { edition, EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals, dropDefaultLanguage } from '#web/core/edition/globals';
import { moveResult } from '#web/shop/payment/payment-return';

/** Gives the document its edition's look and language, before anything is drawn or routed. */
export function prepareDocument(): void {
  const { documentElement, head } = document;
  documentElement.dataset['brand'] = EnvironmentConfig.ROOT_CLASS;
  documentElement.dataset['name'] = edition.brand.toLowerCase();
  documentElement.lang = AppGlobals.lang;
  // Until the first page or project brings its own.
  document.title ||= edition.brand;
  const href = `assets/favicons/${EnvironmentConfig.ROOT_CLASS}.svg`;
  head.append(Object.assign(document.createElement('link'), { rel: 'icon', href }));
  dropDefaultLanguage();
  moveResult();
}
