import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { PriceLists, ProductPriceInfo } from '#web/api/records/price';
import { EnvironmentConfig } from '#web/core/edition/environment';

/** What a product costs at least, written out. */
export interface ProductPrice {
  readonly regular: string;
  /** Only where it is another price. */
  readonly promotion: string | null;
  /** "from", where the price depends on what the customer chooses. */
  readonly from: string | null;
}

/** Starting prices for the content pages. Each product is asked for once, all products of a block together. */
@Injectable({ providedIn: 'root' })
export class ProductPrices {
  private readonly shop = inject(DataService);
  private readonly texts = inject(TranslateService);
  private readonly prices = new Map<string, ProductPrice>();

  /** The prices that the shop knows; a product without one is missing. */
  async of(productCodes: readonly string[]): Promise<ReadonlyMap<string, ProductPrice>> {
    const missing = [...new Set(productCodes)].filter((code) => !this.prices.has(code));
    if (missing.length) {
      const reply = await this.shop.pricelist(missing.map((productCode) => ({ productCode, quantity: 1 })));
      if (reply.success)
        for (const [code, info] of Object.entries(reply.data?.productInfo ?? {}))
          this.prices.set(code, this.read(info));
    }
    return new Map(this.prices);
  }

  private read(info: ProductPriceInfo): ProductPrice {
    const regular = price(info);
    const promotion = Array.isArray(info.promoInfo) || !info.promoInfo ? null : price(info.promoInfo);
    return {
      regular,
      promotion: promotion === regular ? null : promotion,
      from: info.price_range === 'Yes' ? String(this.texts.instant('web.content_price_range')) : null,
    };
  }
}

function price(lists: PriceLists): string {
  const total =
    Number(lists.defaultProductQuantities[0]?.price ?? 0) +
    Number(lists.paper?.[0]?.paperPrice ?? 0) +
    Number(lists.cover?.[0]?.coverPriceString ?? 0) +
    Number(lists.cases?.[0]?.casePrice ?? 0) +
    Number(lists.envelope?.[0]?.envelopePriceString ?? 0);
  return new Intl.NumberFormat(EnvironmentConfig.pricetoLocale, {
    style: 'currency',
    currency: EnvironmentConfig.currency,
  }).format(total);
}
