/*
 * Builds the electron-builder configuration for one edition's Mac App Store package. Identity and
 * icon come from the edition's config, the fuses and packed files are those of the `regular`
 * record, and the provisioning profile is found by the edition's group and country.
 */
import type { Configuration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import { type Edition, idWords } from '#editions/editions';
import { electronFuses, packedFiles } from './regular';

/**
 * Returns the packaging record for the Mac App Store. The program runs in the sandbox, is neither notarized nor
 * uploaded, and registers no links.
 */
export const storeRecord = (edition: Edition, { appId, productName, icon }: EditionConfig): Configuration => ({
  appId,
  productName,
  asar: true,
  electronFuses,
  asarUnpack: ['**/*.node'],
  files: packedFiles,
  mac: {
    category: 'public.app-category.utilities',
    gatekeeperAssess: false,
    extendInfo: { ITSAppUsesNonExemptEncryption: false },
    target: ['mas'],
    icon: icon.mac,
  },
  mas: {
    hardenedRuntime: true,
    entitlements: './entitlements/entitlements.mas.plist',
    entitlementsInherit: './entitlements/entitlements.mas.inherit.plist',
    provisioningProfile: `provisionProfile/${idWords[edition.group]}/${profileName(edition)}.provisionprofile`,
    type: 'distribution',
  },
});

function profileName({ group, country }: Edition): string {
  if (group === 'QY') return 'OstRelMasProfile';
  // Only the word's first letter is raised, while the whole country is, so the word `abc` with the
  // country `at` gives `AbcATLiveMasProfile`.
  return `${idWords[group][0]!.toUpperCase()}${idWords[group].slice(1)}${country.toUpperCase()}LiveMasProfile`;
}
