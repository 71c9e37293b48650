import type { Edition } from '#editions/editions';
import type { OutsideServices } from '#editions/outside-services';
import { type PaymentLibraries, publishedLibraries } from '#editions/payment-libraries';
import type { ShopParts } from '#editions/shop-parts';

/**
 * The settings that a release needs besides the sources. Secrets are only passed to the packaging tool, never shown or
 * written to a file.
 */
const settingNames = {
  STAGE_SHOP: 'the address of the shop that stage packages use',
  LIVE_SHOP: 'the address of the shop',
  SHOP_VISITOR_KEY: 'the token that the shop takes from visitors',
  SHOP_LOOKUP_KEY: 'the token for asking the shop whose a session is',
  SHOP_CONTENT_KEY: "the token for reading the shop's pages",
  STAGE_BUCKET: 'the storage for stage and demo installers',
  LIVE_BUCKET: 'the storage for installers',
  STAGE_DOWNLOADS: 'the public address of the storage for stage installers',
  LIVE_DOWNLOADS: 'the public address of the storage for installers',
  STAGE_AWS_ACCESS_KEY_ID: 'the account of the stage storage',
  STAGE_AWS_SECRET_ACCESS_KEY: 'its secret',
  LIVE_AWS_ACCESS_KEY_ID: 'the account of the live storage',
  LIVE_AWS_SECRET_ACCESS_KEY: 'its secret',
  MAC_IDENTITY: 'the hash of the certificate that signs for macOS',
  appleId: 'the Apple ID that has the program notarised',
  appleIdPassword: 'its app-specific password',
  teamId: 'its developer team',
  CERTIFICATE_HOLDER: 'the legal name in the certificate that signs for Windows',
  CERTIFICATE_SHA1: 'the thumbprint of that certificate',
  CERTIFICATE_PASSWORD: "the password of a demo edition's certificate file",
  TIMESTAMP_SERVER: 'the RFC 3161 server that dates signatures',
} as const;

type SettingName = keyof typeof settingNames;

/**
 * Setting for the external services that the program may use, as JSON with the fields of
 * `editions/outside-services.ts`. No services by default.
 */
const SERVICES = 'SERVICES';

/** Suffixes of "STAGE_SHOP" or "LIVE_SHOP", for parts of the shop that aren't below its main address. */
const partNames: Readonly<Record<keyof ShopParts, string>> = {
  backend: 'BACKEND',
  site: 'SITE',
  content: 'CONTENT',
  store: 'STORE',
  resizer: 'RESIZER',
};

/** Settings for the libraries of payment providers. By default, the publicly available libraries are used. */
const libraryNames: Readonly<Record<keyof PaymentLibraries, string>> = {
  dropIn: 'PAYMENT_DROP_IN',
  dropInStyle: 'PAYMENT_DROP_IN_STYLE',
  card: 'PAYMENT_CARD',
  paypal: 'PAYMENT_PAYPAL',
  hosts: 'PAYMENT_HOSTS',
};

export class Settings {
  private readonly lacking = new Set<SettingName>();

  constructor(private readonly environment: Readonly<Record<string, string | undefined>>) {}

  /**
   * Returns the value of a setting. All editions share it, and {edition}, {country} and {brand} in it are replaced. An
   * edition can also have its own value, for example LIVE_SHOP_NRA_CH.
   */
  of(name: SettingName, edition: Edition): string {
    const value = this.find(name, edition);
    if (value) return withoutEnd(value);
    this.lacking.add(name);
    return `<${name}>`;
  }

  partsApart(edition: Edition, isStage: boolean): Partial<ShopParts> {
    const found = Object.entries(partNames).flatMap(([part, name]) => {
      const address = this.find(`${isStage ? 'STAGE' : 'LIVE'}_SHOP_${name}`, edition);
      return address ? [[part, withoutEnd(address)]] : [];
    });
    return Object.fromEntries(found) as Partial<ShopParts>;
  }

  services(edition: Edition): OutsideServices | undefined {
    const value = this.find(SERVICES, edition);
    return value ? (JSON.parse(value) as OutsideServices) : undefined;
  }

  paymentLibraries(edition: Edition, isStage: boolean): PaymentLibraries {
    const published = Object.entries(publishedLibraries(isStage)) as [keyof PaymentLibraries, string][];
    return Object.fromEntries(
      published.map(([library, address]) => [library, this.find(libraryNames[library], edition) ?? address]),
    ) as Record<keyof PaymentLibraries, string>;
  }

  private find(name: string, { oemCode, country, brand }: Edition): string | undefined {
    const value = this.environment[`${name}_${oemCode.replace('-', '_')}`] || this.environment[name];
    return value
      ?.replaceAll('{edition}', oemCode.toLowerCase())
      .replaceAll('{country}', country)
      .replaceAll('{brand}', brand.toLowerCase());
  }

  /** Settings that were asked for and have no value. */
  missing(): string[] {
    return [...this.lacking].map((name) => `${name} is missing: ${settingNames[name]}.`);
  }
}

/** Removes trailing slashes from addresses, because paths are added with their own slash. */
const withoutEnd = (value: string): string => (/^https?:/.test(value) ? value.replace(/\/+$/, '') : value);
