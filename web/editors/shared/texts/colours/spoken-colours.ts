import { computed, inject, type Signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { coloursByName } from './colour-names';

/** Names of these colours in the customer's language, for a component that offers them. */
export function colourNames(colours: Signal<readonly string[]>): Signal<ReadonlyMap<string, string>> {
  const texts = inject(TranslateService);
  return computed(() => coloursByName(colours(), (key, values) => String(texts.instant(key, values))));
}
