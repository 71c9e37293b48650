import { signal } from '@angular/core';
import type { DataService } from '#web/api/data-service';
import { EnvironmentConfig } from '#web/core/edition/environment';

const withoutEnd = (address: string): string => address.replace(/\/+$/, '');

/** Makes changeable addresses reactive, so that the screen follows them. Read an address only where you use it. */
export function makeAddressesReactive(): void {
  for (const name of ['RESOURCE_URL_AMAZON', 'RESOURCE_URL_AMAZON_LAMDA', 'DOMAIN'] as const) {
    const address = signal(EnvironmentConfig[name]);
    Object.defineProperty(EnvironmentConfig, name, {
      get: address,
      set: (to: string) => {
        address.set(to);
      },
      enumerable: true,
    });
  }
}

/**
 * Updates the addresses of the shop's pictures and website, which may differ from those in this version. The first page
 * doesn't wait for this. If an address changes, the page's pictures load again.
 */
export async function followShopAddresses(shop: DataService): Promise<void> {
  const reply = await shop.loadOemSettings({ domain: new URL(EnvironmentConfig.DOMAIN, location.href).hostname });
  const { cdn, site_url: site } = (reply.success && reply.data?.settings) || {};
  if (cdn?.cdn_resource_url) EnvironmentConfig.RESOURCE_URL_AMAZON = `${withoutEnd(cdn.cdn_resource_url)}/`;
  if (cdn?.cdn_lambda_url) EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA = `${withoutEnd(cdn.cdn_lambda_url)}/`;
  if (site) EnvironmentConfig.DOMAIN = withoutEnd(site);
}
