/*
 * Shows one order in a dialog and lets the customer cancel it, reorder a line or copy a project.
 * `viewOrder` opens the dialog and sets `order`, which starts loading the lines and sums, and
 * after them the names of covers. Actions that lead away from the order close the dialog. Only a
 * cancellation closes it with the result "cancelled", which `viewOrder` turns into `true` for its
 * caller.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { OrderLine, OrderListEntry } from '#web/api/records/orders';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { textFinder } from '#web/core/language/find-text';
import { Toasts } from '#web/core/toasts';
import { shownPages } from '#web/document/product-rules';
import { ProjectCopies } from '../projects/project-copies';
import { BankTransfer } from './bank-transfer';
import { InvoiceService } from './invoice';
import {
  addressesOf,
  canCancel,
  canCopyOrdered,
  canOrderAgain,
  quantityOf,
  extrasOf,
  orderedPicture,
  madeWith,
  paymentName,
  photoCountOf,
  placedAt,
  priceIn,
  safeLink,
  showsPaper,
} from './order-records';
import { OrderStatus } from './order-status';
import { Reorder } from './reorder';

/** Shows all products of an order with their options, the addresses and the payment. */
@Component({
  selector: 'app-order-detail-modal',
  imports: [BankTransfer, DialogHeader, Icon, OrderStatus, TranslatePipe],
  templateUrl: './order-detail-dialog.html',
  styleUrl: './order-detail-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class OrderDetailDialog {
  private readonly modal = inject(NgbActiveModal);
  protected readonly reorder = inject(Reorder);
  protected readonly invoice = inject(InvoiceService);
  private readonly shop = inject(DataService);
  protected readonly copies = inject(ProjectCopies);
  private readonly toasts = inject(Toasts);
  private readonly ask = inject(ASK);
  private readonly text = textFinder(inject(TranslateService));
  private readonly isSignedIn = inject(UserSessionService).isSignedIn;

  readonly order = signal<OrderListEntry | null>(null);
  protected readonly lines = signal<readonly OrderLine[]>([]);
  /** Costs and discounts in addition to the products. */
  protected readonly extras = signal<readonly { readonly text: string; readonly amount: number }[]>([]);
  /** Names of the covers, by their codes. Only for products that have several. */
  protected readonly covers = signal<ReadonlyMap<string, string>>(new Map());
  /**
   * Makes the imported functions available to the template, which can only reach members of the
   * class.
   */
  protected readonly rules = {
    addressesOf,
    canCopy: canCopyOrdered,
    canOrderAgain,
    countOf: quantityOf,
    madeWith,
    paymentName,
    photosIn: photoCountOf,
    placedAt,
    priceIn,
    safeLink,
    pagesIn: ({ page, preview }: OrderLine) => shownPages(parseInt(page), preview),
    showsPaper,
  };

  /**
   * The inner `canCancel` is the imported rule, not this field. It allows orders with the status
   * "INP" and those still awaiting a transfer. The customer must also be signed in.
   */
  protected readonly canCancel = computed(() => this.isSignedIn() && !!this.order() && canCancel(this.order()!));
  protected readonly isCancelling = signal(false);

  constructor() {
    // `order` is still `null` when the dialog is created, so loading waits until `viewOrder` has
    // set it.
    effect(() => {
      const order = this.order();
      if (order) untracked(() => void this.load(order.OrderNumber));
    });
  }

  private async load(orderid: string): Promise<void> {
    const [reply, sums] = await Promise.all([
      this.shop.getOrderDetails({ orderid }),
      this.shop.getOrderTrackingDetail({ orderNumber: orderid }),
    ]);
    if (reply.success && reply.data.length) {
      // The sums are optional: if they fail, the lines still appear without extra rows. With
      // products for 40, postage of 5 and a total of 42, the rest is -3 and shown as a discount. A
      // total of 47 leaves 2 for handling, and rows of 0 are dropped.
      if (sums.success) this.extras.set(extrasOf(reply.data, sums.data));
      this.lines.set(reply.data);
      return this.loadCovers(reply.data);
    }
    // Also reached when the request succeeds but returns no lines, as there would be nothing to
    // show.
    this.modal.dismiss();
    this.toasts.error(problemOf(reply));
  }

  /** Orders only contain the codes of their covers. The price list has the names. */
  private async loadCovers(lines: readonly OrderLine[]): Promise<void> {
    // The set asks for each product once, however many lines contain it. Lines without a cover
    // code, from the older program or of discontinued products are skipped.
    const products = new Set(
      lines.filter((line) => line.coverCode && canOrderAgain(line)).map(({ productCode }) => productCode),
    );
    const replies = await Promise.all(
      [...products].map((productCode) => this.shop.pricelist([{ productCode, quantity: 1 }])),
    );
    // A failed price list only means that its covers have no names here. Products with a single
    // cover are left out, because there was no choice to tell about.
    const covers = replies
      .flatMap((reply) => (reply.success ? Object.values(reply.data.productInfo) : []))
      .flatMap(({ cover }) => (cover.length > 1 ? cover : []));
    this.covers.set(new Map(covers.map(({ code, name }) => [code, name])));
  }

  /** Projects of the older program have their pictures elsewhere. Only the list of orders contains the address. */
  protected pictureOf(line: OrderLine): string {
    // An empty `previewURL` also falls back to the picture derived from the line.
    const listed = this.order()?.albumData.find(({ isIPL, albumcode }) => isIPL && albumcode === line.albumCode);
    return listed?.previewURL || orderedPicture(line);
  }

  /** Copies an ordered project, so that the copy can be changed. The original stays as it was printed. */
  protected async copy(line: OrderLine): Promise<void> {
    // The two names change places: the line's `productName` becomes the name of the project, and
    // `online_text` the name of the product. The untouched line goes along as `line`.
    const source = { ...line, productName: line.online_text, name: line.productName, conversionGroup: '', line };
    const copy = await this.copies.copy(source, {
      title: 'web.my_projects_copy_popup_project_title',
      label: 'web.my_orders_dup_proj_field_label',
      cancel: 'web.my_projects_copy_popup_project_cancel_btn',
      ok: 'web.my_projects_copy_popup_project_save_btn',
    });
    if (copy === 'opened') this.modal.close();
  }

  protected async cancelOrder(): Promise<void> {
    const answer = await this.ask({
      title: 'web.myorder_cancel_title',
      text: 'web.myorder_cancel_text',
      buttons: [
        { answer: 'no', text: 'web.myorder_order_cancel_confirm_btn' },
        { answer: 'yes', text: 'web.cancel_order_form_cancel_btn', isDanger: true },
      ],
    });
    // Checked after the question, not before, so that a second confirmed question can't send
    // another request while one is running.
    if (answer !== 'yes' || this.isCancelling()) return;
    this.isCancelling.set(true);
    const orderNumber = this.order()!.OrderNumber;
    const reply = await this.shop.orderCancel({ orderNumber });
    // The shop refuses another attempt if it has cancelled the order and only its answer got lost.
    const isDone = reply.success || (await this.isCancelled(orderNumber));
    this.isCancelling.set(false);
    if (!isDone) return this.toasts.error(problemOf(reply));
    // If the reply failed but the order turns out to be cancelled, there is no success message to
    // look up and the general text is used.
    const message = reply.success && this.text(`web.${reply.message.toLowerCase()}`);
    this.toasts.success(message || 'web.myorder_cancelled');
    // `viewOrder` compares with exactly this word, so both have to change together.
    this.modal.close('cancelled');
  }

  /**
   * Looks through the first page of up to 100 orders. An order that isn't among them, or a failed
   * request, counts as not cancelled, and the customer then sees the original problem.
   */
  private async isCancelled(orderNumber: string): Promise<boolean> {
    const reply = await this.shop.myOrders({ page: 1, limit: 100, orderCount: 'No' });
    const order = reply.success && reply.data.find(({ OrderNumber }) => OrderNumber === orderNumber);
    return !!order && order.consumerOrderStatusCode === 'CANCELLED';
  }

  protected async reOrderSingle(line: OrderLine): Promise<void> {
    // Stays open if the reorder didn't go through, so the customer can still see the order.
    if (await this.reorder.reOrderSingle(line)) this.modal.close();
  }
}

/** Shows an order. Returns whether the customer has cancelled it. */
export async function viewOrder(modals: NgbModal, order: OrderListEntry): Promise<boolean> {
  // With a static backdrop, a click beside the dialog doesn't close it.
  const options = { size: 'lg', centered: true, backdrop: 'static', scrollable: true } as const;
  const dialog = modals.open(OrderDetailDialog, options);
  // `order` is a plain signal rather than an input, because the dialog is created by the modal
  // service and no template binds to it.
  (dialog.componentInstance as OrderDetailDialog).order.set(order);
  // A dismissed dialog rejects its result. That becomes `undefined` and so returns `false`, as
  // does closing after a copy or reorder.
  return (await dialog.result.catch(() => undefined)) === 'cancelled';
}
