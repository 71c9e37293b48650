import type { Configuration, MacConfiguration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import { type Edition, idWords } from '#editions/editions';
import { publishTargets } from '../feeds';
import type { Settings } from '../settings';
import { isStage, type Target } from '../targets';

/** Everything that the program needs at run time. Other files in the folder never get into a package. */
export const packedFiles = ['package.json', 'host/**/*', 'webapp/**/*', 'builds/build-config.json'];

/** Only the program's own scripts can run, so that no other script gets its permissions. */
export const electronFuses: Configuration['electronFuses'] = {
  runAsNode: false,
  enableNodeOptionsEnvironmentVariable: false,
  enableNodeCliInspectArguments: false,
  enableEmbeddedAsarIntegrityValidation: true,
  onlyLoadAppFromAsar: true,
  grantFileProtocolExtraPrivileges: false,
};

/** A package for macOS, to be installed from a disk image. */
export function macRecord(target: Target, config: EditionConfig, settings: Settings): Configuration {
  const { edition, environment } = target;
  const { productName, protocols = [] } = config;
  const icon = edition.oemCode === 'NRA-ES' && !isStage(environment) ? 'PX' : edition.group;
  return {
    ...common(config),
    ...diskImage(edition),
    mac: {
      ...macSigning(edition, settings),
      icon: `icons/icon_${icon}.png`,
      bundleVersion: config.buildVersion,
      protocols,
      extendInfo: {
        CFBundleURLTypes: protocols.map(({ schemes }) => ({
          CFBundleURLName: productName,
          CFBundleURLSchemes: schemes,
        })),
      },
    },
    publish: publishTargets(target, settings),
  };
}

export function winRecord(target: Target, config: EditionConfig, settings: Settings): Configuration {
  const { edition } = target;
  return {
    ...common(config),
    buildVersion: config.buildVersion,
    nsis: { include: 'nsis/installer.nsh' },
    win: {
      target: 'nsis',
      verifyUpdateCodeSignature: true,
      signtoolOptions: {
        ...certificateByName(edition, settings),
        certificateSha1: settings.of('CERTIFICATE_SHA1', edition),
      },
      icon: `icons/icon_${edition.group === 'DV' ? 'DV' : `${edition.group}_1024`}.png`,
    },
    publish: publishTargets(target, settings),
  };
}

const common = ({ appId, productName }: EditionConfig): Configuration => ({
  appId,
  productName,
  artifactName: '${productName}-${version}(${buildVersion}).${ext}',
  asar: true,
  electronFuses,
  files: packedFiles,
});

export const macSigning = (edition: Edition, settings: Settings): MacConfiguration => ({
  category: 'public.app-category.utilities',
  target: ['dmg', 'zip'],
  hardenedRuntime: true,
  entitlements: './entitlements/entitlements.plist',
  entitlementsInherit: './entitlements/entitlements.plist',
  identity: settings.of('MAC_IDENTITY', edition),
  type: 'distribution',
});

/** Signs with the certificate in the machine's certificate store that has the holder's name. */
export function certificateByName(edition: Edition, settings: Settings) {
  const holder = settings.of('CERTIFICATE_HOLDER', edition);
  return {
    publisherName: holder,
    certificateSubjectName: holder,
    signingHashAlgorithms: ['sha256' as const],
    rfc3161TimeStampServer: settings.of('TIMESTAMP_SERVER', edition),
  };
}

/** The program is notarized after signing. The disk image shows it next to the Applications folder. */
export function diskImage({ group, oemCode }: Edition): Configuration {
  const isDorvik = group === 'DV';
  const y = isDorvik ? 150 : 180;
  const picture = ['NRA-ES', 'NRA-SE'].includes(oemCode) ? 'pellam' : idWords[group];
  return {
    afterSign: './notarize.cjs',
    dmg: {
      sign: false,
      background: `icons/${picture}_installer.png`,
      iconSize: 100,
      title: '${productName} ${version}',
      contents: [
        { x: 170, y, type: 'file' },
        { x: 490, y, type: 'link', path: '/Applications' },
      ],
      window: { width: 655, height: isDorvik ? 440 : 419 },
    },
  };
}
