import { inject, Injectable } from '@angular/core';
import { formatPrice } from '#editions/prices';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { DataService } from './data-service';
import { type ChosenOptions, type PricedChoice, type ProductPriceResult, pricesOf } from './price';
import type { ProductPriceInfo } from './records/price';
import type { Reply } from './reply';

/** Formats prices for this edition and looks them up in the price list. The calculation is in `price.ts`. */
@Injectable({ providedIn: 'root' })
export class PriceService {
  private readonly shop = inject(DataService);
  private readonly known = new Map<string, ProductPriceInfo>();

  /** "12,50 €". */
  formatPrice(price: number): string {
    return formatPrice(price, EnvironmentConfig);
  }

  /** The price of a product. `pricedChoice` returns the choice for a project. */
  async calculateProductPrice(productCode: string, choice: PricedChoice): Promise<Reply<ProductPriceResult>> {
    const reply = await this.priceEntry(productCode, choice.pages);
    return reply.success ? { success: true, message: '', ...pricesOf(reply.entry, choice) } : reply;
  }

  /** The prices of a product with each of several options, in their order. Empty if the shop doesn't answer. */
  async calculateOptionPrices(
    productCode: string,
    choice: PricedChoice,
    options: readonly ChosenOptions[],
  ): Promise<readonly ProductPriceResult[]> {
    const reply = await this.priceEntry(productCode, choice.pages);
    return reply.success ? options.map((option) => pricesOf(reply.entry, { ...choice, ...option })) : [];
  }

  /**
   * How much more or less each of several options costs than the current choice, such as "+1,32 €". Empty texts stand
   * for the same price.
   */
  async optionDifferences(
    productCode: string,
    choice: PricedChoice,
    options: readonly ChosenOptions[],
  ): Promise<readonly string[]> {
    const [now, ...others] = await this.calculateOptionPrices(productCode, choice, [{}, ...options]);
    return others.map(({ productPrice }) => {
      const more = productPrice - now!.productPrice;
      return Math.abs(more) < 0.005 ? '' : `${more > 0 ? '+' : '−'}${this.formatPrice(Math.abs(more))}`;
    });
  }

  /** The price list's entry for a number of pages. Returns a known entry at once, and updates it in the background. */
  async priceEntry(productCode: string, pages: number): Promise<Reply<{ entry: ProductPriceInfo }>> {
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
    const entry = this.known.get(key);
    if (!entry) return { success: false, reason: 'refused', httpStatus: 200, message: '' };
    return { success: true, message: '', entry };
  }
}
