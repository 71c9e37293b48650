import { inject, Injectable, Injector, signal } from '@angular/core';
import { Router } from '@angular/router';
import { addLines, printUnchanged } from '#web/api/cart-line';
import { DataService } from '#web/api/data-service';
import type { OrderLine } from '#web/api/records/orders';
import { problemOf } from '#web/api/reply';
import { Counts } from '#web/api/session/counts';
import { pageRoute } from '#web/core/edition/globals';
import { watchPage } from '#web/core/leaving';
import { Toasts } from '#web/core/toasts';
import { OwnScreens } from '#web/shop/content/own-screens';
import { canOrderAgain, reorderItems } from './order-records';

/** Adds ordered products to the cart again, and opens the cart. */
@Injectable({ providedIn: 'root' })
export class Reorder {
  private readonly shop = inject(DataService);
  private readonly counts = inject(Counts);
  private readonly router = inject(Router);
  private readonly toasts = inject(Toasts);
  private readonly injector = inject(Injector);
  /** Number of the order that is being added to the cart. */
  readonly busy = signal<string | null>(null);
  readonly isOffered = inject(OwnScreens).has('CART_PREVIEW');

  /** Adds all products of an order to the cart again. */
  async reOrderAll(orderNumber: string): Promise<boolean> {
    return this.run(orderNumber, async () => {
      const reply = await this.shop.getOrderDetails({ orderid: orderNumber });
      return reply.success ? this.add(reply.data) : problemOf(reply);
    });
  }

  reOrderSingle(line: OrderLine): Promise<boolean> {
    return this.run(line.OrderNumber, () => this.add([line]));
  }

  /** Returns the reason if nothing could be added. Names the products that are no longer available. */
  private async add(lines: readonly OrderLine[]): Promise<string | undefined> {
    const gone = lines.filter((line) => !canOrderAgain(line));
    const confirmed = await this.confirmed(lines.filter(canOrderAgain));
    if (!confirmed) return '';
    const items = reorderItems(confirmed);
    const reply = items.length ? await addLines(this.shop, items) : undefined;
    if (reply?.success === false) return problemOf(reply);
    await printUnchanged(this.shop, confirmed);
    const names = gone.map((line) => line.productName || line.online_text).join(', ');
    if (names) this.toasts.error('web.myorders_not_made', { d: names });
    return items.length ? undefined : '';
  }

  /**
   * Asks about projects that wouldn't be printed as the customer expects, such as a calendar of last year. Returns the
   * lines to order, or undefined if the customer stops.
   */
  private async confirmed(lines: readonly OrderLine[]): Promise<readonly OrderLine[] | undefined> {
    const projects = lines.flatMap(({ albumCode, productCode, productName: name, isRenderable }) =>
      isRenderable === 'Yes' ? { albumCode, productCode, name } : [],
    );
    if (!projects.length) return lines;
    const { confirmStored } = await import('#web/projects/confirm-stored');
    const leftOut = await confirmStored(this.injector, projects, 'reorder', lines.length);
    return leftOut && lines.filter((line) => !leftOut.some(({ albumCode }) => albumCode === line.albumCode));
  }

  private async run(orderNumber: string, order: () => Promise<string | undefined>): Promise<boolean> {
    if (this.busy()) return false;
    this.busy.set(orderNumber);
    const isHere = watchPage(this.router);
    const problem = await order().finally(() => this.busy.set(null));
    if (problem !== undefined) {
      if (problem) this.toasts.error(problem);
      return false;
    }
    void this.counts.countCart();
    return isHere() && this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }
}
