/*
 * Backs one card in the order list. `index` selects a product, and the product and its picture
 * follow from it, so changing the index is enough to turn to another one. Opening the details is
 * left to the parent through `opened`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderListEntry } from '#web/api/records/orders';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { ProjectPicture } from '#web/photos/pictures/project-picture';
import { InvoiceService } from './invoice';
import { isFromOlderProgram } from './order-records';
import { OrderStatus } from './order-status';
import { Reorder } from './reorder';

/** An order in the list: one of its products at a time, its status and its actions. */
@Component({
  selector: 'app-order-card',
  imports: [Hint, IconButton, Icon, NgbDropdownModule, OrderStatus, ProjectPicture, TranslatePipe],
  templateUrl: './order-card.html',
  styleUrl: './order-card.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderCard {
  readonly order = input.required<OrderListEntry>();
  readonly opened = output();
  protected readonly reorder = inject(Reorder);
  protected readonly invoice = inject(InvoiceService);

  protected readonly index = signal(0);
  /**
   * `at` gives `undefined` past the end or for an empty list, and the picture is then `undefined`
   * too.
   */
  protected readonly product = computed(() => this.order().albumData.at(this.index()));
  protected readonly picture = computed(() => {
    const product = this.product();
    return product?.isIPL ? product.previewURL : product?.imageUrl;
  });
  /**
   * Needs both: reordering must be offered at all, and the order's `appVersion` must not contain
   * "Qarnet".
   */
  protected readonly canReorder = computed(
    () => this.reorder.isOffered && !isFromOlderProgram(this.order().appVersion),
  );
}
