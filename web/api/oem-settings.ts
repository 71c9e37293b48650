import { inject, Injectable } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { DataService } from './data-service';
import type { EditionAddresses } from './records/shop';

/** Addresses that the shop gives at start, or the edition's own where it gives none. */
@Injectable({ providedIn: 'root' })
export class OemSettingsService {
  private readonly shop = inject(DataService);
  private current: EditionAddresses = {};
  private loading?: Promise<void>;

  /** Asks the shop once; the answer is worth waiting for, but an editor opens without it too. */
  load(): Promise<void> {
    return (this.loading ??= this.ask());
  }

  get oemCode(): string {
    return this.current.oem_code || EnvironmentConfig.oemCode;
  }

  get cdnResourceUrl(): string {
    return this.current.settings?.cdn?.cdn_resource_url || EnvironmentConfig.RESOURCE_URL_AMAZON;
  }

  get cdnLambdaUrl(): string {
    return this.current.settings?.cdn?.cdn_lambda_url || EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA;
  }

  get siteUrl(): string {
    return this.current.settings?.site_url || EnvironmentConfig.DOMAIN;
  }

  /** The route of the cart. */
  get cartPath(): string {
    const path = getOemPagePath(this.current, 'cart');
    return path === null ? pageRoute('CART_PREVIEW') : `/app/${path.replace(/^\/+/, '')}`;
  }

  private async ask(): Promise<void> {
    // The program's own server has no domain that the shop could know.
    const isLocal = /^(localhost$|127\.0\.0\.1$|192\.168\.)/.test(location.hostname);
    const reply = await this.shop.loadOemSettings({ domain: isLocal ? EnvironmentConfig.DOMAIN : location.hostname });
    if (reply.success) this.current = reply.data;
  }
}

/** A page's path in the wanted language, else in one of its dialects, else in the first there is. */
export function getOemPagePath({ settings }: EditionAddresses, pageKey: string, lang?: string): string | null {
  const paths = (settings?.url?.[pageKey] ?? []).flatMap((entry) => Object.entries(entry));
  const wanted = (lang || settings?.default_language || 'de').toLowerCase();
  const inLanguage = (matches: (language: string) => boolean) => paths.find(([key]) => matches(key.toLowerCase()))?.[1];
  return (
    inLanguage((key) => key === wanted) ??
    inLanguage((key) => key.startsWith(wanted.split('-')[0])) ??
    paths[0]?.[1] ??
    null
  );
}
