import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  effect,
  type ElementRef,
  inject,
  input,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal, type NgbModalRef } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { startMeasuring } from '#web/core/analytics';
import { services } from '#web/core/edition/environment';
import { GlobalService } from '#web/core/global-service';
import type { CmsPage } from '#web/shop/content/pages/page';
import { forgetPayment } from '#web/shop/payment/payment-return';
import { OrderMessage } from './order-message';
import { RatingmodalComponent } from './rating-dialog';

/** How long the customer reads before being asked for an opinion. */
const ratingDelayMs = 1000;

/** Every order ends here, with its number. */
@Component({
  selector: 'app-thankyou',
  imports: [OrderMessage],
  template: `
    <app-order-message [page]="pageData()" [orderNo]="orderNo()" />
    <div #offers class="offers"></div>
  `,
  // The question stands in the corner: the number of the order stays in sight, and the page in reach.
  styles: `
    app-thankyou .offers {
      max-width: 60rem;
      margin: 0 auto 2rem;
    }
    .rating-window {
      pointer-events: none;
    }
    .rating-window .modal-dialog {
      position: fixed;
      inset: auto 1.25rem 1.25rem auto;
      width: min(24rem, 100vw - 2.5rem);
      margin: 0;
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThankyouComponent {
  readonly pageData = input<CmsPage | null>(null);
  readonly orderNo = input.required<string>();
  readonly couponcode = input<string>();
  private readonly session = inject(UserSessionService);
  private readonly shop = inject(DataService);
  private readonly offers = viewChild.required<ElementRef<HTMLElement>>('offers');

  constructor() {
    const modals = inject(NgbModal);
    const router = inject(Router);
    forgetPayment();
    localStorage.removeItem('pickupAddress');
    inject(GlobalService).cartLength.set(0);
    if (!this.session.user()) {
      void router.navigateByUrl('/');
      return;
    }
    void this.getUserDetails();
    void startMeasuring();
    if (services.affiliate || services.offers) afterNextRender(() => void this.tellPartners());
    effect((onCleanup) => {
      const [orderNo, couponcode] = [this.orderNo(), this.couponcode()];
      let dialog: NgbModalRef | undefined;
      const timer = setTimeout(() => {
        const options = { backdrop: false, keyboard: false, windowClass: 'rating-window' } as const;
        dialog = modals.open(RatingmodalComponent, options);
        (dialog.componentInstance as RatingmodalComponent).order.set({ orderNo, couponcode });
        dialog.result.catch(() => undefined);
      }, ratingDelayMs);
      // Whoever goes on isn't asked on another page.
      onCleanup(() => {
        clearTimeout(timer);
        dialog?.dismiss();
      });
    });
  }

  private async tellPartners(): Promise<void> {
    const { tellPartners } = await import('./order-services');
    await tellPartners(this.shop, this.orderNo(), this.couponcode() ?? '', this.offers().nativeElement);
  }

  /** The order has told the shop who the guest is. */
  private async getUserDetails(): Promise<void> {
    const user = this.session.user();
    if (user?.userType !== 'Guest' || !user.SSO_ID) return;
    const reply = await this.shop.getUserDetailBySessionId({ sessionId: user.SSO_ID });
    if (!reply.success || this.session.user()?.auth !== user.auth) return;
    const { FirstName, LastName, Email, Username, isDesigner, userLoginKey, Newsletter, langCode } = reply.data;
    const { user_type: userType, isPassword } = reply.data;
    const known = { FirstName, LastName, Email, Username, isDesigner, userLoginKey, Newsletter, langCode };
    this.session.patch({ ...known, userType, isPassword, auth: reply.auth });
  }
}
