import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { extraPagePrice, leastCopies, startingPrices } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import type { ProductDetail } from '#web/api/records/product';
import { fill } from '#web/core/language/fill';
import { textFinder } from '#web/core/language/find-text';
import { isSoldByPrint } from '#web/document/product-traits';
import { CategoryLabels } from './category-labels';
import { countedPages } from './product-detail';

/** Formats the lowest price of a product and what it includes. All texts are empty if the shop doesn't name a price. */
@Injectable({ providedIn: 'root' })
export class StartingPrice {
  private readonly text = textFinder(inject(TranslateService));
  private readonly prices = inject(PriceService);
  private readonly labels = inject(CategoryLabels);

  of(detail: ProductDetail, categoryCode: string) {
    const info = detail.priceDefault;
    const { defaultPrice, promoPrice } = startingPrices(info, isSoldByPrint(detail.preview));
    const copies = info.isPackage === 'Yes' ? leastCopies(info) : 0;
    const isRange = [info.price_range, detail.additionalField['price_range']?.fieldValue].includes('Yes');
    return {
      regular: defaultPrice ? this.prices.formatPrice(defaultPrice) : '',
      promotion: promoPrice === false ? null : this.prices.formatPrice(promoPrice),
      from: isRange ? this.text('web.content_price_range') : null,
      offer: Array.isArray(info.promoInfo) ? '' : info.promoInfo.featureShortText,
      copies,
      terms: defaultPrice ? this.terms(copies) : '',
      included: defaultPrice ? this.included(detail, categoryCode) : '',
    };
  }

  /** "Price for 10 pieces, incl. VAT, plus delivery". */
  private terms(copies: number): string {
    const set = copies ? `${fill(this.text('web.packaged_price_msg') ?? '', { d: copies })}, ` : '';
    return set + fill(this.text('web.conf_vat_text') ?? '', { d: this.text('web.conf_vat_linktext') ?? '' });
  }

  /** "24 pages included, each further page 0,55 €". */
  private included(detail: ProductDetail, categoryCode: string): string {
    const label = this.labels.of(categoryCode)()['label6'];
    if (!detail.showminPageLabelValue || !label) return '';
    const each = extraPagePrice(detail.priceDefault);
    // The product has a fixed number of pages.
    if (!each && label.includes('%e')) return '';
    return fill(label, { d: countedPages(detail), e: this.prices.formatPrice(each) });
  }
}
