import type { Edition } from '#editions/editions';
import type { BootFlags } from './bridge-contract';

export const bootFlags = (
  edition: Edition,
  shopAddress: string,
  isStage = false,
  more: Pick<BootFlags, 'partsApart' | 'services' | 'shopKeys' | 'paymentLibraries'> = {},
): BootFlags => ({
  shopAddress,
  ...more,
  environmentType: isStage ? edition.stageEnvironmentType : edition.environmentType,
  isOffline: true,
  countrySlugRequired: false,
  defaultLang: edition.languages[0],
  isOnFirstLoad: true,
});

/** Returns a script that sets the flags on `window`. */
export const bootScript = (flags: BootFlags): string =>
  // Escapes "<", so that no value can close the script element.
  `Object.assign(window, ${JSON.stringify(flags).replaceAll('<', '\\u003c')})`;

/** Adds a script to the page that runs before all others. */
export const stampPage = (html: string, script: string): string =>
  html.replace('<head>', () => `<head><script>${script}</script>`);
