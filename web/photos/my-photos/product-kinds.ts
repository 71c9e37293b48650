/*
 * Shows a grid of buttons for those kinds of products in the menu that have an address, and goes
 * to that address on a click. Whenever the kinds change, a resource asks the shop for details of
 * one product per kind. These are compared with the number of photos set aside, and a note appears
 * under a kind whose limit is missed. Only the notes depend on the reply, so the buttons appear
 * without waiting for it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, resource } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { menuCategories, shownInMenu } from '#web/api/menu-categories';
import type { MenuCategory } from '#web/api/records/files';
import { Icon } from '#web/core/controls/icon';
import { KeptPhotos } from '../kept-photos';
import { missedLimit } from './photo-numbers';

/** The products that can be designed with the photos that are set aside. */
@Component({
  selector: 'app-product-kinds',
  imports: [Icon, TranslatePipe],
  template: `
    <h2 class="h4 mb-3">{{ 'web.myphotos_top_sec_selected_prod_cta_txt' | translate }}</h2>
    <div>
      @for (kind of kinds(); track kind.code) {
        <button type="button" (click)="open(kind)">
          <img [src]="kind.fullSrc" alt="" />
          <span>{{ kind.labelText || kind.label }} <lib-icon name="arrow-right" /></span>
          @if (missed().get(kind.code); as limit) {
            <small>{{ limit.text | translate: { d: limit.count } }}</small>
          }
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: 2rem;
    }
    div {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(8rem, 1fr));
      gap: 0.75rem;
    }
    button {
      align-self: start;
      padding: 0;
      border: 0;
      background: none;
      font-size: var(--t-sm);
      font-weight: 600;
      text-align: left;
    }
    img {
      width: 100%;
      aspect-ratio: 4/3;
      object-fit: cover;
      border-radius: var(--r-paper);
    }
    span {
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding-top: 0.5rem;
    }
    small {
      color: var(--ink-2);
      font-weight: 400;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductKinds {
  private readonly router = inject(Router);
  private readonly kept = inject(KeptPhotos);
  private readonly shop = inject(DataService);
  private readonly menu = menuCategories();
  /**
   * Kinds without an address are dropped, because `open` needs one to navigate to.
   */
  protected readonly kinds = computed(() => shownInMenu(this.menu()).filter(({ categoryUrl }) => categoryUrl));

  /** The first product of each kind stands for the others. */
  private readonly samples = resource({
    // Depends on the kinds alone, so setting photos aside recalculates the notes without another
    // request.
    params: () => this.kinds(),
    loader: async ({ params: kinds }) => {
      // Keeps one entry per kind, blank if it has no product, because results are matched by index
      // below. With the first products P1, none and P3, the request names `P1,P3`, and the third
      // kind still finds P3 at index 2.
      const codes = kinds.map(({ categoryProduct: [first] }) => first?.productCode ?? '');
      const reply = await this.shop.getProductDetail({ productCode: codes.filter(Boolean).join() });
      // If the request fails, no kind gets a product, and so none shows a note.
      const details = reply.success ? reply.data : [];
      return kinds.map(({ code }, index) => ({
        code,
        product: details.find(({ productCode }) => productCode === codes[index]),
      }));
    },
  });
  /** Kinds of products that don't suit the number of photos. */
  protected readonly missed = computed(() => {
    const { length } = this.kept.photos();
    // `value()` throws if the resource has failed, so `hasValue()` has to come first.
    const samples = this.samples.hasValue() ? this.samples.value() : [];
    return new Map(samples.map(({ code, product }) => [code, product && missedLimit(length, product)]));
  });

  /** Opens the page of a product. That page shows the number of photos. */
  protected async open({ categoryUrl }: MenuCategory): Promise<void> {
    // The page stays open if the photos don't fit.
    if (await this.kept.fitInProject()) await this.router.navigateByUrl(categoryUrl);
  }
}
