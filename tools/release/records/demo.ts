/*
 * Builds the packaging configuration of demo programs in three forms: for the App Store, as a
 * macOS disk image and as a Windows installer. The environment decides about the store first, then
 * the platform chooses between the other two. Signing and common parts come from the regular and
 * store records. Both downloadable forms go to the stage bucket, even for live demos.
 */
import type { Configuration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import type { Edition } from '#editions/editions';
import type { Settings } from '../settings';
import type { Target } from '../targets';
import { certificateByName, diskImage, electronFuses, macSigning, packedFiles } from './regular';
import { storeRecord } from './store';

const icon = 'icons/icon_NRA_1024.png';

/** Returns the packaging record of a demo program. It has its own ID and storage folder, and registers no links. */
export function demoRecord(
  { edition, platform, environment }: Target,
  config: EditionConfig,
  settings: Settings,
): Configuration {
  const { appId, productName } = config;
  const country = edition.country.toUpperCase();
  const common = { appId, productName, asar: true, electronFuses, files: packedFiles };
  // Only the icon and the provisioning profile differ from the regular store record. Returning
  // here also skips the storage feed below.
  if (environment === 'demo-mas') {
    const { mac, mas, ...store } = storeRecord(edition, config);
    const provisioningProfile = `./provisionProfile/nimbra_demo/Nimbra${country}MasProfile.provisionprofile`;
    return { ...store, mac: { ...mac, icon }, mas: { ...mas, provisioningProfile } };
  }
  const publish: Configuration['publish'] = [
    {
      provider: 's3',
      bucket: settings.of('STAGE_BUCKET', edition),
      region: 'eu-central-1',
      acl: 'public-read',
      path: storagePath(edition, environment),
    },
  ];
  // The name template is in single quotes because the packaging tool fills it in, not JavaScript.
  if (platform === 'mac') {
    return {
      ...common,
      artifactName: '${productName}-${version}.${ext}',
      ...diskImage(edition),
      mac: { ...macSigning(edition, settings), icon },
      publish,
    };
  }
  // Signing with a .pfx file makes the plan add the certificate's password; signing by name does
  // not.
  return {
    ...common,
    win: {
      target: 'nsis',
      verifyUpdateCodeSignature: true,
      signtoolOptions: environment.startsWith('demo-certum')
        ? certificateByName(edition, settings)
        : { publisherName: `nimbra${country}`, certificateFile: `certs/Nimbra${country}CA.pfx` },
      icon,
    },
    publish,
  };
}

/**
 * The longer prefix is tested first, since it also starts with 'demo'. For France, 'demo-live'
 * gives nimbra-dux4-demo-fr-live; for Germany, 'demo-certum-stage' gives nimbra-dux4-de-stage.
 */
const storagePath = ({ country }: Edition, environment: string): string =>
  environment.startsWith('demo-certum')
    ? `nimbra-dux4-${country}${environment.slice('demo-certum'.length)}`
    : `nimbra-dux4-demo-${country}${environment.slice('demo'.length)}`;
