/*
 * Loads the shop's promotions, keeps those meant for the web and puts them in order. The request
 * takes nothing from the record, which only supplies the heading and the colours, so a new record
 * doesn't load the list again. For each promotion the methods below build the picture, the badge
 * and the prices from its raw fields.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { reloadWhenBack } from '#web/api/mend-when-back';
import { PriceService } from '#web/api/price-service';
import type { WebPromotion } from '#web/api/records/shop';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { CmsColour } from '../pages/page';
import { BlockHeading, type HeadedRecord } from '../parts/block-heading';
import { CardCarousel } from '../parts/card-carousel';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { PriceDisplay } from '../parts/price-display';
import { TextColour } from '../parts/text-colour';
import { colourOf } from '../values/colours';

interface PromotionsRecord extends HeadedRecord {
  background_color?: CmsColour;
  /** The first entry defines the style of all boxes. */
  box_data?: readonly {
    background_color?: CmsColour;
    title_color?: CmsColour;
    text_color?: CmsColour;
    text_alignment?: string;
  }[];
}

/** The promotions that the shop shows on its pages, in its order. */
const shownPromotions = (promotions: readonly WebPromotion[]): readonly WebPromotion[] =>
  promotions
    .filter(({ displayInWeb }) => displayInWeb === 'Yes')
    .sort((one, other) => Number(one.sequence || 0) - Number(other.sequence || 0));

/** The shop's current promotions. */
@Component({
  selector: 'app-promo',
  imports: [BlockHeading, CardCarousel, Link, Media, PriceDisplay, TextColour, TranslatePipe],
  templateUrl: './promotions.html',
  styleUrl: './promotions.css',
})
export class Promotions {
  private readonly shop = inject(DataService);
  private readonly prices = inject(PriceService);

  readonly componentData = input.required<PromotionsRecord>();

  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  protected readonly look = computed(() => {
    // Without `box_data` the look is still an object, so its readers need no check of their own,
    // and the alignment is `undefined`.
    const look = this.componentData().box_data?.[0];
    return {
      ground: colourOf(look?.background_color),
      title: colourOf(look?.title_color),
      text: colourOf(look?.text_color),
      alignment: look?.text_alignment,
    };
  });
  protected readonly promotions = reloadWhenBack(
    resource({
      loader: async () => {
        const reply = await this.shop.getWebPromoList();
        // An unsuccessful reply gives `undefined`, which differs from an empty list of promotions.
        // `filter` makes a new array before `sort` reorders it in place, so the data of the reply
        // keeps its order. Sequences compare as numbers, 9 before 10, and a missing one counts as
        // 0.
        return reply.success ? shownPromotions(reply.data) : undefined;
      },
    }),
  );

  /**
   * The folder is the promotion's own `oemCode` or else that of the environment: "a.png" with the
   * code "X" lies at "promotion/X/a.png". The address asks for the picture in WebP format.
   */
  protected photo({ oemCode, productPromoImage, Title }: WebPromotion) {
    const file = `promotion/${oemCode || EnvironmentConfig.oemCode}/${productPromoImage}`;
    return { url: `${EnvironmentConfig.FIT_IN_600}filters:format(webp)/${file}`, alternativeText: Title };
  }

  /**
   * Uses the same folder as `photo`, but returns the bare path without the prefix and the filter.
   */
  protected badge({ oemCode, promoBadgeImage, Title }: WebPromotion) {
    return { url: `promotion/${oemCode || EnvironmentConfig.oemCode}/${promoBadgeImage}`, alternativeText: Title };
  }

  /** Returns the prices of a promotion. Some promotions only have one of the two prices, or the same one twice. */
  protected pricesOf({ basePrice, promoPrice }: WebPromotion) {
    // `Number` turns a missing price into `NaN`, which is falsy like 0, so the promotion price
    // steps in as the regular one. Prices of 20 and 15 show both, 15 alone shows as the regular
    // price, and 20 twice shows once. With neither price the result is `null`.
    const [price, promotion] = [Number(basePrice) || Number(promoPrice), Number(promoPrice)];
    if (!price) return null;
    return {
      price: this.prices.formatPrice(price),
      promotion: promotion && promotion !== price ? this.prices.formatPrice(promotion) : null,
    };
  }
}
