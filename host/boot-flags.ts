import type { Edition } from '#editions/editions';
import type { BootFlags } from './bridge-contract';

export const bootFlags = (edition: Edition, shopAddress: string): BootFlags => ({
  shopAddress,
  environmentType: edition.environmentType,
  isOffline: true,
  countrySlugRequired: false,
  defaultLang: edition.languages[0]!,
  isOnFirstLoad: true,
});

/** The page with the flags set before its first script runs. */
export function stampPage(html: string, flags: BootFlags): string {
  // No text among the flags may end the script.
  const script = `Object.assign(window, ${JSON.stringify(flags).replaceAll('<', '\\u003c')})`;
  return html.replace('<head>', () => `<head><script>${script}</script>`);
}
