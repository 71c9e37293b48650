import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PaymentDialog } from './payment-dialog';

/**
 * Heading, status and close button for the dialogs of all payment providers. Customers can't close the dialog during a
 * payment.
 */
@Component({
  selector: 'app-payment-frame',
  imports: [DialogTitle, IconButton, Icon, TranslatePipe],
  template: `
    <div class="modal-header border-0 pb-0">
      <h1 class="modal-title h3">{{ heading() | translate }}</h1>
      <button
        appIcon="x"
        class="ms-auto"
        [hint]="'web.dialog_close' | translate"
        [disabled]="dialog().isBusy()"
        (click)="dialog().giveUp()"
      ></button>
    </div>
    <div class="modal-body">
      @if (dialog().isBusy()) {
        <p class="small text-secondary d-flex gap-2 align-items-center" role="status">
          <span class="spinner-border spinner-border-sm" aria-hidden="true"></span>
          {{ 'web.checkout_loading_text' | translate }}
        </p>
      } @else if (dialog().problem(); as problem) {
        <p class="problem small d-flex gap-2" role="alert">
          <lib-icon name="alert-circle" /><span>{{ problem | translate }}</span>
        </p>
      }
      <ng-content />
    </div>
  `,
  styles: '.problem { color: var(--bad) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentFrame {
  readonly heading = input.required<string>();
  readonly dialog = input.required<PaymentDialog>();
}
