import { inject, Injectable } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { DataService } from './data-service';
import { ChosenOptions, formatNumber, formatPrice, placesOf, ProductPriceResult, productPrices } from './price';
import type { ProductPriceInfo } from './records/price';
import type { Reply } from './reply';

/** Prices as this edition writes them, and the price list. The arithmetic is in `price.ts`. */
@Injectable({ providedIn: 'root' })
export class PriceService {
  private readonly shop = inject(DataService);
  private readonly known = new Map<string, ProductPriceInfo>();

  /** "12,50 €". */
  formatPrice(price: number): string {
    return formatPrice(price, EnvironmentConfig);
  }

  /** "12,50". */
  getCurrencyFormat(price: number): string {
    return formatNumber(price, EnvironmentConfig);
  }

  /** What a product costs with so many pages and these options. A known price is answered at once, and renewed. */
  async calculateProductPrice(
    productCode: string,
    pages: number,
    options: ChosenOptions = {},
  ): Promise<Reply<ProductPriceResult>> {
    const key = `${productCode} ${pages}`;
    const renewed = this.shop.pricelist([{ productCode, pageCount: pages, quantity: 1 }]).then((reply) => {
      const info = reply.success && reply.data.productInfo[productCode];
      if (info) this.known.set(key, info);
      return reply;
    });
    if (!this.known.has(key)) {
      const reply = await renewed;
      if (!reply.success) return reply;
    }
    const info = this.known.get(key);
    if (!info) return { success: false, reason: 'refused', httpStatus: 200, message: '' };
    const minPages = Number(info.productDetail.minPage);
    return { success: true, message: '', ...productPrices(info, { pages, minPages, ...placesOf(info, options) }) };
  }
}
