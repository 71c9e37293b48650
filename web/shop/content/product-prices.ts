import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { startingPrices } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import type { ProductPriceInfo } from '#web/api/records/price';
import { isSoldByPrint } from '#web/document/product-traits';

/** The formatted starting price of a product. */
export interface ProductPrice {
  readonly regular: string;
  /** The promotion price, if it differs from the regular one. */
  readonly promotion: string | null;
  /** "from", if the price depends on the customer's choices. */
  readonly from: string | null;
}

/** Prices by product code. `undefined` for products without a price. Products are missing if the shop didn't answer. */
export type KnownPrices = ReadonlyMap<string, ProductPrice | undefined>;

/** Starting prices for the content pages. Each product is asked for once, all products of a block together. */
@Injectable({ providedIn: 'root' })
export class ProductPrices {
  private readonly shop = inject(DataService);
  private readonly price = inject(PriceService);
  private readonly texts = inject(TranslateService);
  private readonly prices = new Map<string, ProductPrice | undefined>();

  async of(productCodes: readonly string[]): Promise<KnownPrices> {
    const missing = [...new Set(productCodes)].filter((code) => !this.prices.has(code));
    if (missing.length) await this.ask(missing);
    return new Map(this.prices);
  }

  /** The shop names no price at all if it doesn't know one of the products, so it is asked for the products first. */
  private async ask(codes: readonly string[]): Promise<void> {
    const products = await this.shop.getProductInformation({ productCode: codes.join(',') });
    if (!products.success) return;
    const known = products.data.filter(({ productCode }) => codes.includes(productCode));
    for (const code of codes)
      if (!known.some(({ productCode }) => productCode === code)) this.prices.set(code, undefined);
    if (!known.length) return;
    const reply = await this.shop.pricelist(known.map(({ productCode }) => ({ productCode, quantity: 1 })));
    if (!reply.success) return;
    for (const { productCode, preview } of known) {
      const info = reply.data.productInfo[productCode];
      this.prices.set(productCode, info && this.read(info, isSoldByPrint(preview)));
    }
  }

  private read(info: ProductPriceInfo, isByPrint: boolean): ProductPrice | undefined {
    const { defaultPrice, promoPrice } = startingPrices(info, isByPrint);
    if (!defaultPrice) return undefined;
    return {
      regular: this.price.formatPrice(defaultPrice),
      promotion: promoPrice === false ? null : this.price.formatPrice(promoPrice),
      from: info.price_range === 'Yes' ? String(this.texts.instant('web.content_price_range')) : null,
    };
  }
}
