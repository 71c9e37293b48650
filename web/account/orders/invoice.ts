/*
 * Requests an invoice from the shop while a dialog shows the progress. `downloadInvoiceFile` opens
 * the dialog before the request and later hands it the address through a signal, which turns the
 * spinner into a usable link. Without a usable address the dialog goes away and a toast shows the
 * problem.
 */
import { ChangeDetectionStrategy, Component, inject, Injectable, signal } from '@angular/core';
import { NgbActiveModal, NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { OrderListEntry } from '#web/api/records/orders';
import { problemOf } from '#web/api/reply';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Toasts } from '#web/core/toasts';
import { safeLink } from './order-records';

/** Has the shop create an invoice, and offers it when it is ready. */
@Injectable({ providedIn: 'root' })
export class InvoiceService {
  private readonly shop = inject(DataService);
  private readonly modals = inject(NgbModal);
  private readonly toasts = inject(Toasts);

  /**
   * An order with a total of 0 has no invoice, even if the shop wants the link shown and gives a
   * date.
   */
  isThere({ showInvoiceLink, totalAmount, orderInvoiceAvailableDate }: OrderListEntry): boolean {
    return showInvoiceLink && totalAmount > 0 && !!orderInvoiceAvailableDate;
  }

  async downloadInvoiceFile({ OrderNumber }: OrderListEntry): Promise<void> {
    const dialog = this.modals.open(InvoiceDialog, { centered: true });
    // Dismissing a dialog rejects `result`. Without this handler the browser would report an
    // unhandled rejection.
    dialog.result.catch(() => undefined);
    const reply = await this.shop.getInvoiceFile({ orderNumber: OrderNumber });
    // `safeLink` gives `null` for other protocols and for text that is no absolute address, such
    // as "invoice.pdf". Plain `http:` is accepted here, unlike by default.
    const address = reply.success ? safeLink(reply.invoicePdfUrl, ['https:', 'http:']) : null;
    if (address) return (dialog.componentInstance as InvoiceDialog).address.set(address);
    dialog.dismiss();
    this.toasts.error(problemOf(reply));
  }
}

@Component({
  selector: 'app-invoice',
  imports: [DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'web.myorder_inv_download_popup_tit' | translate }}</app-dialog-header>
    <div class="modal-body" role="status">
      @if (address()) {
        {{ 'web.myorder_inv_download_popup_txt' | translate }}
      } @else {
        <span class="spinner-border spinner-border-sm me-2" aria-hidden="true"></span
        >{{ 'web.myorder_inv_download_popup_inprogress_txt' | translate }}
      }
    </div>
    <div class="modal-footer border-0 pt-0">
      <a
        class="btn btn-primary"
        [class.disabled]="!address()"
        [attr.href]="address()"
        target="_blank"
        rel="noopener noreferrer"
        (click)="modal.close()"
      >
        {{ 'web.myorder_inv_download_popup_cta_txt' | translate }}
      </a>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class InvoiceDialog {
  protected readonly modal = inject(NgbActiveModal);
  /**
   * While this is `null`, Angular leaves out the `href` attribute, so the button leads nowhere.
   */
  readonly address = signal<string | null>(null);
}
