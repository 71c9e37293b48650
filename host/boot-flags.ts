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

/** Sets the flags in the page. */
export const bootScript = (flags: BootFlags): string =>
  // No text among them may end the script.
  `Object.assign(window, ${JSON.stringify(flags).replaceAll('<', '\\u003c')})`;

/** The page with a script that runs before all others. */
export const stampPage = (html: string, script: string): string =>
  html.replace('<head>', () => `<head><script>${script}</script>`);
