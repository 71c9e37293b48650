import { type Edition, editions } from '#editions/editions';

export type Platform = 'mac' | 'win';

/** `mas` is the Mac App Store. Demo programs exist for some editions and are installed next to the regular program. */
export type Environment =
  'stage' | 'live' | 'mas' | 'demo' | 'demo-live' | 'demo-mas' | 'demo-certum-live' | 'demo-certum-stage';

/** Identifies one package. */
export interface Target {
  edition: Edition;
  platform: Platform;
  environment: Environment;
}

/** The environments for which every edition is built. */
export const envOptions: Record<Platform, readonly Environment[]> = {
  win: ['stage', 'live'],
  mac: ['stage', 'live', 'mas'],
};

const demoOptions: Record<Platform, readonly Environment[]> = {
  win: ['demo', 'demo-live'],
  mac: ['demo', 'demo-live', 'demo-mas'],
};
const demoEditions = ['NRA-AT', 'NRA-BE', 'NRA-CH', 'NRA-DE', 'NRA-DK', 'NRA-FR', 'NRA-SE'];

/** The editions that are released together, by the name of their project. */
export const targets: Readonly<Record<string, readonly Edition[]>> = {
  holmfast: editions.filter(({ group }) => group === 'QY'),
  nimbra: editions.filter(({ group }) => group === 'VLK' || group === 'NRA'),
  dorvik: editions.filter(({ group }) => group === 'DV'),
};

export const environmentsOf = ({ oemCode }: Edition, platform: Platform): readonly Environment[] => [
  ...envOptions[platform],
  ...(demoEditions.includes(oemCode) ? demoOptions[platform] : []),
  ...(oemCode === 'NRA-DE' && platform === 'win' ? (['demo-certum-live', 'demo-certum-stage'] as const) : []),
];

export const isStage = (environment: Environment): boolean => environment === 'stage';
export const isDemo = (environment: Environment): boolean => environment.startsWith('demo');
/** Packages for the App Store are submitted by hand, so they aren't uploaded. */
export const isForStore = (environment: Environment): boolean => environment.endsWith('mas');
