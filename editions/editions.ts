/** The design groups, one for each of the four brands. A group has its own colors, font and logo. */
export type DesignGroup = 'VLK' | 'NRA' | 'QY' | 'DV';

/** An edition of the program: one brand in one country. All other data about editions is derived from these records. */
export interface Edition {
  readonly oemCode: string;
  readonly group: DesignGroup;
  /** Two letters, lower case. */
  readonly country: string;
  /** Lower case, the default first. */
  readonly languages: readonly [string, ...string[]];
  /** The name on the logo. */
  readonly brand: string;
  /** Names of the installed program: `name` for its package, `appId` for the system and `productName` for customers. */
  readonly name: string;
  readonly appId: string;
  readonly productName: string;
  /** The copyright line in the about dialog. */
  readonly legalLine: string;
  /** Identifies the edition in the web build, for live and stage. */
  readonly environmentType: string;
  readonly stageEnvironmentType: string;
  /** Whether customers pay on a separate page after the cart, and not in the third step of the cart. */
  readonly hasPaymentPage: boolean;
  readonly currency: 'EUR' | 'GBP' | 'CHF' | 'DKK' | 'SEK';
}

type Row = [oemCode: string, languages: string, environmentType: string, stageEnvironmentType: string, brand: string];

const rows: readonly Row[] = [
  ['QY-AT', 'de', 'liveat', 'stageat', 'ostrel'],
  ['VLK-DE', 'de', 'vkde', 'stagevk', 'velkor'],
  ['VLK-AT', 'de', 'vkat', 'stagevkat', 'velkor'],
  ['NRA-AT', 'de', 'nat', 'stagenraat', 'nimbra'],
  ['NRA-BE', 'nl fr', 'nbe', 'stagenrabe', 'nimbra'],
  ['NRA-CH', 'de fr', 'nch', 'stagenrach', 'nimbra'],
  ['NRA-DE', 'de', 'nde', 'stagenrade', 'nimbra'],
  ['NRA-DK', 'da', 'ndk', 'stagenradk', 'nimbra'],
  ['NRA-ES', 'es', 'nes', 'stagenraes', 'pellam'],
  ['NRA-FR', 'fr', 'nfr', 'stagenrafr', 'nimbra'],
  ['NRA-IE', 'en', 'nie', 'stagenraie', 'nimbra'],
  ['NRA-IT', 'it', 'nit', 'stagenrait', 'nimbra'],
  ['NRA-NL', 'nl', 'nnl', 'stagenranl', 'nimbra'],
  ['NRA-SE', 'sv', 'nse', 'stagenrase', 'nimbra'],
  ['NRA-UK', 'en', 'nuk', 'stagenrauk', 'nimbra'],
  ['DV-AT', 'de', 'livedvat', 'stagedvat', 'DorvikPrint'],
  ['DV-DE', 'de', 'livedvde', 'stagedvde', 'DorvikPrint'],
];

/**
 * The word used in application IDs and addresses. It belongs to the brand, even where the brand sells under another
 * name.
 */
export const idWords: Record<DesignGroup, string> = { VLK: 'velkor', NRA: 'nimbra', QY: 'ostrel', DV: 'dorvik' };
const currencies: Partial<Record<string, Edition['currency']>> = { uk: 'GBP', ch: 'CHF', dk: 'DKK', se: 'SEK' };

export const editions: readonly Edition[] = rows.map(([oemCode, languages, live, stage, brand]) => {
  const [group, country] = oemCode.toLowerCase().split('-') as [string, string];
  const designGroup = group.toUpperCase() as DesignGroup;
  // The oldest edition keeps the names under which it is installed everywhere.
  const names =
    oemCode === 'QY-AT'
      ? { name: 'ostrel', appId: 'at.ostrel.app', productName: 'OstRel' }
      : {
          name: `${brand.toLowerCase()}-dux4-${country}`,
          appId: `${country}.${idWords[designGroup]}.dapp`,
          productName: `${brand} DUX4 (${country})`,
        };
  return {
    oemCode,
    group: designGroup,
    country,
    languages: languages.split(' ') as [string, ...string[]],
    brand,
    ...names,
    legalLine: `© ${brand[0]!.toUpperCase()}${brand.slice(1)} Fotolabor GmbH`,
    environmentType: live,
    stageEnvironmentType: stage,
    hasPaymentPage: designGroup === 'DV',
    currency: currencies[country] ?? 'EUR',
  };
});

export function editionOf(oemCode: string): Edition {
  const edition = editions.find((candidate) => candidate.oemCode === oemCode.toUpperCase());
  if (!edition)
    throw new Error(`There is no edition ${oemCode}. Known: ${editions.map((each) => each.oemCode).join(', ')}`);
  return edition;
}

/** Returns the ISO code of the country in which an edition sells. */
export const countryOf = (oemCode: string): string => oemCode.slice(-2).replace('UK', 'GB');

/** Returns the prefix of routes in languages other than the edition's default, for example "/nbe/fr". */
export const languagePrefix = (
  { languages, environmentType }: Pick<Edition, 'languages' | 'environmentType'>,
  language = '',
): string => (!language || language === languages[0] ? '' : `/${environmentType}/${language}`);

/** The scheme of the links that open the program: "vlkde". */
export const urlScheme = (edition: Edition, stage = false): string =>
  edition.oemCode.replace('-', '').toLowerCase() + (stage ? 'stage' : '');
