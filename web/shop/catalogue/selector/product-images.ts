import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import type { ProductDetail } from '#web/api/records/product';
import { LibIconComponent } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';

const { RESOURCE_URL_AMAZON, RESOURCE_URL_AMAZON_LAMDA, AMAZON_BIGIMAGE_FOLDER_PATH, PRODUCT_BADGE, oemCode } =
  EnvironmentConfig;
const { FIT_IN_200, FIT_IN_800, FIT_IN_1500 } = EnvironmentConfig;

const picture = (name: string, size: string) =>
  `${RESOURCE_URL_AMAZON_LAMDA}${size}filters:format(webp)/${AMAZON_BIGIMAGE_FOLDER_PATH}${name}`;

/** The pictures of a product, one large and the others to choose from. Only the one that is seen is loaded large. */
@Component({
  selector: 'app-product-images',
  imports: [LibIconComponent],
  templateUrl: './product-images.html',
  styleUrl: './product-images.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductImagesComponent {
  readonly detail = input.required<ProductDetail>();

  protected readonly pictures = computed(() =>
    this.detail()
      .thumb_image.filter(({ thumbImage }) => thumbImage)
      .map(({ thumbImage: name }) => ({
        large: picture(name, FIT_IN_800),
        sizes: `${picture(name, FIT_IN_800)} 800w, ${picture(name, FIT_IN_1500)} 1500w`,
        small: picture(name, FIT_IN_200),
      })),
  );
  protected readonly shown = linkedSignal({ source: this.pictures, computation: () => 0 });
  protected readonly badge = computed(
    () => this.detail().badgeName && `${RESOURCE_URL_AMAZON}${PRODUCT_BADGE}${oemCode}/${this.detail().badgeName}`,
  );

  protected turn(step: 1 | -1): void {
    const count = this.pictures().length;
    this.shown.update((index) => (index + step + count) % count);
  }
}
