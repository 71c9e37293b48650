/*
 * Combines the fixed record of an edition with the values of one build into the configuration that
 * is stored in the package. `Edition` supplies names, languages and environment types, while
 * `Build` supplies versions, addresses, keys and libraries. The backend address and the link
 * scheme are derived from both through `shopParts` and `urlScheme`.
 */
import { type Edition, urlScheme } from './editions';
import type { OutsideServices } from './outside-services';
import type { PaymentLibraries } from './payment-libraries';
import type { ShopKeys } from './shop-keys';
import { type ShopParts, shopParts } from './shop-parts';

/** Configuration of an installed program, stored in the package as `builds/build-config.json`. */
export interface EditionConfig {
  name: string;
  appId: string;
  productName: string;
  version: string;
  buildVersion: string;
  /** Address of the shop's backend. */
  url: string;
  icon: { win: string; mac: string; linux: string };
  environmentType: string;
  oemCode: string;
  /** "NL, FR" */
  language: string;
  /** Link schemes that open the program. Undefined in packages for the App Store. */
  protocols?: { name: string; schemes: string[] }[];
  shopAddress: string;
  /** Parts of the shop that aren't below `shopAddress`. */
  partsApart: Partial<ShopParts>;
  services?: OutsideServices;
  shopKeys: ShopKeys;
  paymentLibraries: PaymentLibraries;
}

export interface Build {
  version: string;
  buildVersion: string;
  /**
   * Must not end in a slash, because `shopParts` appends "/backend" and the like directly to it.
   */
  shopAddress: string;
  partsApart: Partial<ShopParts>;
  isStage?: boolean;
  isStoreBuild?: boolean;
  services?: OutsideServices;
  shopKeys: ShopKeys;
  paymentLibraries: PaymentLibraries;
}

/**
 * A stage build differs in environment type and link scheme: NRA-BE gets "stagenrabe" and
 * "nrabestage" instead of "nbe" and "nrabe". Store builds have no `protocols` key at all, and
 * `services` is likewise left out when unset.
 */
export function editionConfig(edition: Edition, build: Build): EditionConfig {
  const { name, appId, productName, oemCode, languages } = edition;
  // Depends on the design group and not on the brand, so NRA-ES gets `icons/icon_NRA.png` although
  // its brand is "pellam".
  const icon = `icons/icon_${edition.group}.png`;
  return {
    name,
    appId,
    productName,
    version: build.version,
    buildVersion: build.buildVersion,
    url: shopParts(build.shopAddress, oemCode, build.partsApart).backend,
    icon: { win: icon, mac: icon, linux: icon },
    environmentType: build.isStage ? edition.stageEnvironmentType : edition.environmentType,
    oemCode,
    language: languages.join(', ').toUpperCase(),
    shopAddress: build.shopAddress,
    partsApart: build.partsApart,
    ...(build.services && { services: build.services }),
    shopKeys: build.shopKeys,
    paymentLibraries: build.paymentLibraries,
    ...(!build.isStoreBuild && { protocols: [{ name: productName, schemes: [urlScheme(edition, build.isStage)] }] }),
  };
}
