import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { ProductDetail } from '#web/api/records/product';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';

const { FIT_IN_400 } = EnvironmentConfig;

/** The cover of a theme in the shape of the product, or a blank sheet without a theme. */
@Component({
  selector: 'app-theme-picture',
  imports: [Icon],
  template: `
    <span class="sheet" [style.--shape]="shape()">
      @if (name()) {
        <img alt="" loading="lazy" [src]="address()" />
      } @else {
        <lib-icon class="icon-lg" name="plus" />
      }
    </span>
  `,
  styles: `
    :host {
      container-type: size;
      display: grid;
      place-items: center;
      padding: 9%;
      border-radius: var(--r-paper);
      background: var(--ground);
      color: var(--ink-2);
    }
    .sheet {
      display: grid;
      place-items: center;
      width: min(100cqw, 100cqh * var(--shape));
      aspect-ratio: var(--shape);
      overflow: hidden;
      border-radius: 1px;
      background: var(--paper);
      box-shadow: var(--sh-lift);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemePicture {
  /** Folder of the picture; a theme may have none. */
  readonly name = input<string>('');
  readonly product = input.required<Pick<ProductDetail, 'Width' | 'Height'>>();

  protected readonly shape = computed(() => Number(this.product().Width) / Number(this.product().Height) || 1);
  protected readonly address = computed(
    () =>
      `${EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA}${FIT_IN_400}filters:format(webp)/idpages/${this.name()}/${this.name()}-content.jpg`,
  );
}
