import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { DeliveryStore } from '../delivery-store';
import { linkCoupon } from '../link-coupon';
import { codesIn } from '../model/coupon';

/** One coupon, or several where the shop takes them. A code that came with a link or with the account is taken at once. */
@Component({
  selector: 'app-coupon-field',
  imports: [Icon, Problem, TranslatePipe],
  templateUrl: './coupon-field.html',
  styles: ':host { display: block; margin-bottom: 1rem } .applied { color: var(--ok) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CouponField {
  protected readonly checkout = inject(CheckoutStore);
  private readonly customer = inject(UserSessionService);
  private readonly cart = inject(CartStore);
  private readonly profile = inject(DeliveryStore).profile;
  protected readonly takesSeveral = computed(() => this.cart.settings().takesSeveralCoupons);
  private readonly ownCoupon = computed(() =>
    this.profile()?.migrated === 'Yes' ? (this.profile()?.applyCoupon ?? '') : '',
  );
  protected readonly isOffered = computed(() => this.cart.settings().takesCoupons);
  /** The coupon came with the account and stays. */
  protected readonly isOwn = computed(() => !!this.checkout.coupon()?.codes.includes(this.ownCoupon()));
  protected readonly hasText = computed(() => codesIn(this.checkout.couponTexts()).length > 0);

  protected readonly refused = signal('');

  constructor() {
    effect(() => {
      const code = this.ownCoupon() || linkCoupon.get();
      if (!code || !this.isOffered()) return;
      untracked(() => void this.takeOwn(codesIn([code])));
    });
  }

  /** Takes the account's coupons. One that the shop refuses is named with the reason, and doesn't stop the order. */
  private async takeOwn(codes: string[]): Promise<void> {
    if (this.checkout.coupon()) return;
    const answer = await this.checkout.checkCoupon(codes);
    if (answer === 'taken') return;
    // Some coupons are for customers only: a guest who registers gets another try.
    if (answer === 'refused' && !this.customer.isGuest()) linkCoupon.forget();
    this.checkout.couponTexts.set(['']);
    this.refused.set(codes.join(', '));
  }

  protected takeBack(): void {
    linkCoupon.forget();
    this.checkout.removeCoupon();
  }

  protected type(index: number, text: string): void {
    this.checkout.couponProblem.set('');
    this.refused.set('');
    this.checkout.couponTexts.update((texts) => texts.with(index, text.replace(/\s/g, '')));
  }

  /** What was typed with commas becomes fields of their own. */
  protected add(): void {
    this.checkout.couponTexts.update((texts) => [...codesIn(texts), '']);
  }

  protected remove(index: number): void {
    this.checkout.couponTexts.update((texts) => texts.filter((_, place) => place !== index));
  }

  protected apply(event: Event): void {
    event.preventDefault();
    void this.checkout.checkCoupon();
  }
}
