/*
 * Works out, as plain data, what a release will write, run, upload and announce for one target.
 * Control starts in planOf, which derives the edition's configuration first and then adds files,
 * packaging and announcement as far as the mode asks for them. The packaging part is derived from
 * the finished record, so the two cannot disagree. The remaining exports turn a plan into text for
 * people.
 */
import type { Configuration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import { shopParts } from '#editions/shop-parts';
import { releaseNotification, type ReleaseNotification } from './announce';
import type { Mode } from './choices';
import { getCloudFrontUrl, installerName, storageOf } from './feeds';
import { type BuildNumbers, configOf, packagingFiles, programFiles } from './host-files';
import { recordPath } from './records/records';
import type { Settings } from './settings';
import { isDemo, isForStore, type Target } from './targets';

/** Everything that will happen for one edition. Complete before anything starts. */
export interface Plan {
  target: Target;
  config: EditionConfig;
  /** Files to write into the packaged folder. */
  files: Readonly<Record<string, string>>;
  /**
   * Absent in the modes 'announce' and 'run'.
   */
  packaging?: Packaging;
  /**
   * Present in the mode 'announce', and for uploads that are neither for a store nor a demo.
   */
  announcement?: ReleaseNotification;
}

/**
 * One call of the packaging tool. The values in its environment can be secret, so descriptions
 * must show only their names.
 */
export interface Packaging {
  /** Arguments for the packaging tool. */
  args: readonly string[];
  /** Environment variables for the packaging tool, including secrets. */
  environment: Readonly<Record<string, string>>;
  /** Certificates and profiles that must be in the packaged folder. */
  signingFiles: readonly string[];
  /** Bucket and folder. */
  uploadsTo?: string;
}

/**
 * The modes 'announce' and 'run' return before packagingOf, which reads passwords and storage
 * keys, so they do not ask for those settings.
 */
export function planOf(target: Target, mode: Mode, numbers: BuildNumbers, settings: Settings): Plan {
  const config = configOf(target, numbers, settings);
  const plan = { target, config };
  if (mode === 'announce') return { ...plan, files: {}, announcement: announcementOf(target, config, settings) };
  const program = programFiles(config, numbers.runtime);
  if (mode === 'run') return { ...plan, files: program };

  // Store packages are not uploaded from here even in the mode 'upload'. They get --publish=never,
  // no storage keys and no announcement.
  const isUploaded = mode === 'upload' && !isForStore(target.environment);
  const files = packagingFiles(target, config, settings);
  // The record is parsed from the very text that will be written, so certificate and bucket are
  // those that the tool will read. If two files had the same path, the one for packaging would
  // win.
  return {
    ...plan,
    files: { ...program, ...files },
    packaging: packagingOf(target, config, JSON.parse(files[recordPath(target)]!), isUploaded, settings),
    ...(isUploaded && !isDemo(target.environment) && { announcement: announcementOf(target, config, settings) }),
  };
}

function packagingOf(
  target: Target,
  config: EditionConfig,
  { mas, win, publish }: Configuration,
  isUploaded: boolean,
  settings: Settings,
): Packaging {
  const { edition, platform, environment } = target;
  // Set only if the record signs with a file, as some demo records do. Records that find their
  // certificate by name have none, and then no password is asked for.
  const certificate = win?.signtoolOptions?.certificateFile;
  // Start of the names of the storage settings, as in STAGE_AWS_ACCESS_KEY_ID.
  const storage = storageOf(target);
  // The storage is the last feed, since a generic feed can stand before it. Without feeds, bucket
  // and path are undefined.
  const { bucket, path } = (publish as { bucket: string; path: string }[] | undefined)?.at(-1) ?? {};
  return {
    args: [
      ...(platform === 'mac' ? ['--mac', '--universal'] : ['--win', '--x64']),
      `--config=${recordPath(target)}`,
      `--config.directories.output=dist/${edition.oemCode}/${environment}`,
      // There are no native modules to compile, and so no packages to install for that.
      '--config.npmRebuild=false',
      `--publish=${isUploaded ? 'always' : 'never'}`,
    ],
    environment: {
      ...(platform === 'mac' ? macEnvironment(target, config, settings) : { BUILD_TARGET: 'win' }),
      ...(certificate && { WIN_CSC_KEY_PASSWORD: settings.of('CERTIFICATE_PASSWORD', edition) }),
      ...(isUploaded && {
        AWS_ACCESS_KEY_ID: settings.of(`${storage}_AWS_ACCESS_KEY_ID`, edition),
        AWS_SECRET_ACCESS_KEY: settings.of(`${storage}_AWS_SECRET_ACCESS_KEY`, edition),
      }),
    },
    signingFiles: [mas?.provisioningProfile, certificate].filter((file) => typeof file === 'string'),
    ...(isUploaded && { uploadsTo: `${bucket}/${path}` }),
  };
}

/**
 * The notarizing hook reads the Apple variables under exactly these names. For the store it gets
 * BUILD_TARGET instead, which makes it skip its work.
 */
function macEnvironment({ edition, environment }: Target, { appId }: EditionConfig, settings: Settings) {
  // The tool finds the signing identity in the keychain.
  const keyChain = { CSC_IDENTITY_AUTO_DISCOVERY: 'true' };
  if (isForStore(environment)) return { ...keyChain, BUILD_TARGET: 'mas' };
  return {
    ...keyChain,
    appBundleId: appId,
    appleId: settings.of('appleId', edition),
    appleIdPassword: settings.of('appleIdPassword', edition),
    teamId: settings.of('teamId', edition),
  };
}

/**
 * The address only works if installerName gives the same name as the artifactName in the packaging
 * record.
 */
function announcementOf(target: Target, config: EditionConfig, settings: Settings): ReleaseNotification {
  const installer = installerName(config, target.platform);
  return releaseNotification(config, target.platform, `${getCloudFrontUrl(target, settings)}/${installer}`);
}

/** Returns the packaging command as it can be typed in the packaged folder. */
export const commandLine = ({ args }: Packaging): string => ['electron-builder', ...args].join(' ');

/** Describes the plan without any secrets. */
export function describePlan({ target, config, files, packaging, announcement }: Plan): string {
  const { productName, oemCode, version, buildVersion, url, shopAddress, partsApart } = config;
  // A part that the plan lacks gives undefined here and is left out below, so a plan for the mode
  // 'run' has no line for packaging.
  const lines = {
    asks: Object.values(shopParts(shopAddress, oemCode, partsApart)).join(', '),
    writes: Object.keys(files).join(', '),
    runs: packaging && commandLine(packaging),
    with: packaging && Object.keys(packaging.environment).join(', '),
    uploads: packaging?.uploadsTo && `to ${packaging.uploadsTo}`,
    announces: announcement && `${announcement.data.deviceUrl} to ${url}`,
  };
  // Padding to ten characters aligns the values: 'runs' is followed by six spaces. The empty
  // string at the end adds a final line break.
  return [
    `${productName} ${version} (${buildVersion}), ${target.environment}`,
    ...Object.entries(lines).flatMap(([does, what]) => (what ? [`  ${does.padEnd(10)}${what}`] : [])),
    '',
  ].join('\n');
}
