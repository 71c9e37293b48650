import type { Configuration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import { idWords, urlScheme } from '#editions/editions';
import type { Settings } from './settings';
import { isStage, type Platform, type Target } from './targets';

/** Folder of an edition's installers, both in the storage and at its public address. */
function feedPath({ edition, environment }: Target): string {
  const brand = edition.oemCode === 'NRA-ES' && !isStage(environment) ? 'pellam' : idWords[edition.group];
  return `${brand}/${isStage(environment) ? 'stage' : 'live'}/${urlScheme(edition)}`;
}

/** The live installers of the first brand are in the stage storage as well. */
export const storageOf = ({ edition, environment }: Target): 'STAGE' | 'LIVE' =>
  environment === 'live' && edition.oemCode !== 'QY-AT' ? 'LIVE' : 'STAGE';

/** The public address of the folder that an edition's installers are uploaded to. */
export const getCloudFrontUrl = (target: Target, settings: Settings): string =>
  `${settings.of(`${storageOf(target)}_DOWNLOADS`, target.edition)}/${feedPath(target)}`;

/** Returns the places to which installers are uploaded. Installed programs look for updates in the first one. */
export function publishTargets(target: Target, settings: Settings): Configuration['publish'] {
  const storage = storageOf(target);
  const bucket = {
    provider: 's3',
    bucket: settings.of(`${storage}_BUCKET`, target.edition),
    region: 'eu-central-1',
    path: feedPath(target),
  } as const;
  return storage === 'STAGE'
    ? [{ ...bucket, acl: 'public-read' }]
    : [
        { provider: 'generic', url: getCloudFrontUrl(target, settings) },
        { ...bucket, acl: null },
      ];
}

/** Name of an installer. Must match the `artifactName` of the packaging record. */
export const installerName = ({ productName, version, buildVersion }: EditionConfig, platform: Platform): string =>
  `${productName}-${version}(${buildVersion}).${platform === 'mac' ? 'dmg' : 'exe'}`;
