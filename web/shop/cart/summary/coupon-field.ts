import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { keptValue } from '#web/core/kept-values';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { DeliveryStore } from '../delivery-store';
import { linkCoupon } from '../link-coupon';
import { codesIn } from '../model/coupon';

/**
 * Fields for one coupon, or for several if the shop accepts them. Applies codes from a link, from the account or from
 * before a visit to the bank automatically.
 */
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
  /** Whether the coupon belongs to the account, so that it can't be removed. */
  protected readonly isOwn = computed(() => !!this.checkout.coupon()?.codes.includes(this.ownCoupon()));
  protected readonly hasText = computed(() => codesIn(this.checkout.couponTexts()).length > 0);

  constructor() {
    // A text, so that nothing is applied again when the customer removes a coupon to type another one.
    const outdatedCodes = computed(() => this.checkout.outdatedCodes().join(','));
    effect(() => {
      const outdated = outdatedCodes();
      const own = this.ownCoupon();
      // The account's coupon comes last, because it can't be removed in favour of the customer's choice.
      const chosen = [keptValue('acceptedCoupon'), linkCoupon.get()].filter((codes) => codes !== own);
      const known = outdated ? [outdated] : new Set([...chosen, own]);
      if (this.isOffered()) untracked(() => void this.takeFirst([...known].map((codes) => codesIn([codes ?? '']))));
    });
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (this.checkout.removedCodes()) place.scrollIntoView({ block: 'nearest' });
    });
  }

  /** Applies the first of these coupons that the shop accepts. */
  private async takeFirst(known: readonly string[][]): Promise<void> {
    for (const codes of known) {
      if (!codes.length) continue;
      const answer = await this.checkout.checkKnownCoupon(codes);
      if (!answer || answer === 'taken') return;
      // Some coupons require an account, so guests get another try after registering.
      if (answer === 'refused' && !this.customer.isGuest()) linkCoupon.forget(codes);
    }
  }

  protected takeBack(): void {
    linkCoupon.forget(this.checkout.coupon()!.codes);
    this.checkout.removeCoupon();
  }

  protected type(index: number, text: string): void {
    this.checkout.couponProblem.set('');
    this.checkout.removedCodes.set('');
    this.checkout.couponTexts.update((texts) => texts.with(index, text.replace(/\s/g, '')));
  }

  /** Adds an empty field. Codes that were typed with commas get fields of their own. */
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
