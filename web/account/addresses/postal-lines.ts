import { linesOfPlace, numberFirst, type Place } from '#editions/post';
import { AppGlobals } from '#web/core/edition/globals';

/** Street and town on a letter. The country is a code or a name: orders keep the name alone. */
export function postalLines({ country, ...place }: Place & { readonly country: string }): readonly string[] {
  const names = new Intl.DisplayNames(AppGlobals.lang, { type: 'region' });
  return linesOfPlace(place, numberFirst.find((code) => names.of(code) === country) ?? country);
}
