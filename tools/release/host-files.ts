import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { type EditionConfig, editionConfig } from '#editions/edition-config';
import { entitlements } from './records/entitlements';
import { packagingRecord, recordPath } from './records/records';
import type { Settings } from './settings';
import { isDemo, isForStore, isStage, type Target } from './targets';

export interface BuildNumbers {
  version: string;
  buildVersion: string;
  /** Version of Electron in the package. */
  runtime: string;
}

export function configOf(target: Target, { version, buildVersion }: BuildNumbers, settings: Settings): EditionConfig {
  const { edition, environment } = target;
  const config = editionConfig(edition, {
    version,
    buildVersion,
    shopAddress: settings.of(isStage(environment) ? 'STAGE_SHOP' : 'LIVE_SHOP', edition),
    partsApart: settings.partsApart(edition, isStage(environment)),
    isStage: isStage(environment),
    isStoreBuild: isForStore(environment),
    services: settings.services(edition),
    shopKeys: {
      visitor: settings.of('SHOP_VISITOR_KEY', edition),
      lookup: settings.of('SHOP_LOOKUP_KEY', edition),
      content: settings.of('SHOP_CONTENT_KEY', edition),
    },
    paymentLibraries: settings.paymentLibraries(edition, isStage(environment)),
  });
  if (!isDemo(environment)) return config;
  return {
    ...config,
    name: config.name.replace(/-(?=\w+$)/, '-demo-'),
    appId: `${edition.country}.nimbra.demo`,
    // Links open the regular program, which may be installed next to the demo.
    ...(config.protocols && { protocols: [] }),
  };
}

/** Returns the files that turn the program into one edition, by their path in the packaged folder. */
export const programFiles = (config: EditionConfig, runtime: string): Record<string, string> => ({
  'package.json': json(packageDescription(config, runtime)),
  'builds/build-config.json': json(config),
});

/** Returns the files that the packaging tool reads. They aren't part of the package. */
export function packagingFiles(target: Target, config: EditionConfig, settings: Settings): Record<string, string> {
  const [scheme] = config.protocols?.[0]?.schemes ?? [];
  return {
    ...(target.platform === 'mac' && entitlements),
    ...(target.platform === 'win' && !isDemo(target.environment) && { 'nsis/installer.nsh': uninstaller(scheme!) }),
    [recordPath(target)]: json(packagingRecord(target, config, settings)),
  };
}

const json = (value: unknown): string => JSON.stringify(value, null, 2);

function packageDescription(config: EditionConfig, runtime: string) {
  const { name, version, productName, oemCode, language, buildVersion, protocols } = config;
  const [brand] = productName.split(' ');
  return {
    name,
    version,
    productName,
    oemCode,
    language,
    description: `${brand} project`,
    author: brand,
    type: 'module',
    main: 'host/main.js',
    build: { buildVersion, mac: { bundleVersion: buildVersion }, protocols },
    devDependencies: { electron: runtime },
  };
}

/** On Windows the program registers its link scheme itself, so the uninstaller has to remove it. */
const uninstaller = (scheme: string): string =>
  [
    '!macro customUnInstall',
    '',
    '  DetailPrint "Removing protocol registry..."',
    '',
    `  DeleteRegKey HKCU "Software\\Classes\\${scheme}"`,
    '',
    '!macroend',
    '',
  ].join('\n');

/** Writes either all files or none, so that a package never mixes two editions. */
export function writeTogether(folder: string, files: Readonly<Record<string, string>>): void {
  const places = Object.keys(files).map((file) => join(folder, file));
  const unfinished = (place: string): string => `${place}.new`;
  try {
    for (const [file, text] of Object.entries(files)) {
      mkdirSync(dirname(join(folder, file)), { recursive: true });
      writeFileSync(unfinished(join(folder, file)), text);
    }
  } catch (error) {
    for (const place of places) rmSync(unfinished(place), { force: true });
    throw error;
  }
  for (const place of places) renameSync(unfinished(place), place);
}
