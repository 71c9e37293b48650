import { edition, EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals, dropDefaultLanguage } from '#web/core/edition/globals';
import { moveResult } from '#web/shop/payment/payment-return';

/** Applies the look and language of the edition to the document, before anything is drawn or routed. */
export function prepareDocument(): void {
  const { documentElement, head } = document;
  documentElement.dataset['brand'] = EnvironmentConfig.ROOT_CLASS;
  documentElement.dataset['name'] = edition.brand.toLowerCase();
  documentElement.lang = AppGlobals.lang;
  // Used until the first page or project sets its own title.
  document.title ||= edition.brand;
  const href = `assets/favicons/${EnvironmentConfig.ROOT_CLASS}.svg`;
  head.append(Object.assign(document.createElement('link'), { rel: 'icon', href }));
  dropDefaultLanguage();
  moveResult();
}
