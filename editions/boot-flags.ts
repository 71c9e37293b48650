import { Edition, editions } from './editions';

/** What the page learns before it starts, as globals of the window. */
export interface BootFlags {
  /** The shop that this run talks to, without a slash at the end. */
  shopAddress: string;
  environmentType: string;
  /** The page runs in the desktop program. */
  isOffline: boolean;
  countrySlugRequired: boolean;
  defaultLang: string;
  isOnFirstLoad: boolean;
}

export const bootFlags = (edition: Edition, shopAddress: string, stage = false): BootFlags => ({
  shopAddress,
  environmentType: stage ? edition.stageEnvironmentType : edition.environmentType,
  isOffline: true,
  countrySlugRequired: false,
  defaultLang: edition.languages[0]!,
  isOnFirstLoad: true,
});

/** The edition that a page was started for; without flags (a test, a plain browser) the first edition of the shop. */
export const editionOfPage = (flags: Partial<BootFlags>): Edition =>
  editions.find(({ environmentType, stageEnvironmentType }) =>
    [environmentType, stageEnvironmentType].includes(flags.environmentType ?? 'vkde'),
  ) ?? editions.find(({ oemCode }) => oemCode === 'VLK-DE')!;
