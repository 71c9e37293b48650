import { linesOfPlace, numberFirst, type Place } from '#editions/post';
import { AppGlobals } from '#web/core/edition/globals';

/**
 * Returns the lines with street and city for a letter. `country` is a code or a name, because orders only store the
 * name.
 */
export function postalLines({ country, ...place }: Place & { readonly country: string }): readonly string[] {
  const names = new Intl.DisplayNames(AppGlobals.lang, { type: 'region' });
  return linesOfPlace(place, numberFirst.find((code) => names.of(code) === country) ?? country);
}
