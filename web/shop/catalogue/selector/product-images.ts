import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductDetail } from '#web/api/records/product';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { ThemePagePicture } from '#web/document/designs/theme-list';
import { badgePicture } from '../delivery/delivery-mark';

const { AMAZON_BIGIMAGE_FOLDER_PATH } = EnvironmentConfig;
const { FIT_IN_200, FIT_IN_800, FIT_IN_1500 } = EnvironmentConfig;

/** A picture in the sizes in which it is shown. */
function picture(path: string, isPage = false) {
  const at = (size: string) => `${EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA}${size}filters:format(webp)/${path}`;
  return {
    large: at(FIT_IN_800),
    sizes: `${at(FIT_IN_800)} 800w, ${at(FIT_IN_1500)} 1500w`,
    small: at(FIT_IN_200),
    isPage,
  };
}

/**
 * The pictures of a product: one large and the others as thumbnails. Only the visible one is loaded in its large size.
 */
@Component({
  selector: 'app-product-images',
  imports: [Hint, Icon, TranslatePipe],
  templateUrl: './product-images.html',
  styleUrl: './product-images.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductImages {
  readonly detail = input.required<ProductDetail>();

  /** Pages of the chosen theme, which come first. */
  readonly pages = input<readonly ThemePagePicture[]>([]);

  protected readonly pictures = computed(() => [
    ...this.pages().map(({ name }) => picture(`idpages/${name}/${name}.jpg`, true)),
    ...this.detail()
      .thumb_image.filter(({ thumbImage }) => thumbImage)
      .map(({ thumbImage }) => picture(AMAZON_BIGIMAGE_FOLDER_PATH + thumbImage)),
  ]);
  protected readonly shown = linkedSignal({ source: this.pictures, computation: () => 0 });
  /** Id of the design that the customer is looking at. */
  readonly designId = computed(() => this.pages()[this.shown()]?.designId);
  protected readonly badge = computed(() => this.detail().badgeName && badgePicture(this.detail().badgeName));

  protected readonly promotion = computed(() => this.detail().promoBadgeImageUrl);

  protected turn(step: 1 | -1): void {
    const count = this.pictures().length;
    this.shown.update((index) => (index + step + count) % count);
  }
}
