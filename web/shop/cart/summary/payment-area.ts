import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, output, signal } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { PriceService } from '#web/api/price-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { Consent, mistakeFinder } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { holdWork } from '#web/core/leaving';
import { UploadService } from '#web/photos/upload/upload-service';
import { isLater, optionLooks } from '#web/shop/payment/payment-options';
import { agreementTo } from '#web/shop/payment/payments';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { deliveryMark } from '../steps/delivery-badge';

const consents = [
  {
    page: 'TERMOFUSE_PREVIEW',
    text: 'web.checkout_terms_label',
    link: 'web.my_projects_shareinfo_terms_agb_label',
    class: 'cart-link-agb',
  },
  {
    page: 'PRIVACYPOLICY_PREVIEW',
    text: 'web.checkout_privacy_label',
    link: 'web.my_projects_shareinfo_terms_privacy_label',
    class: 'cart-link-privacy',
  },
] as const;

/** Time until an unreachable shop is asked again for its payment options. */
const patienceMs = 3000;

/** The last step of the cart: payment option, consent and the button that places the order. */
@Component({
  selector: 'app-payment-area',
  imports: [Consent, Icon, Problem, TranslatePipe],
  templateUrl: './payment-area.html',
  styleUrl: './payment-area.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentArea {
  /** Emits the number of an order that is paid or will be paid later. */
  readonly ordered = output<string>();
  /** Emits when the cart differs from what the customer saw. */
  readonly outdated = output();

  protected readonly checkout = inject(CheckoutStore);
  private readonly cart = inject(CartStore);
  private readonly ask = inject(ASK);
  private readonly uploads = inject(UploadService);
  private readonly doors = inject(DOORS);
  private readonly prices = inject(PriceService);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly findMistake = mistakeFinder();
  protected readonly consents = consents;
  protected readonly looks = optionLooks;
  protected readonly wasRefused = signal(false);
  protected readonly isBusy = signal(false);
  protected readonly hasConsent = computed(() => this.checkout.consents().every(Boolean));
  /** Whether the terms have changed since the customer last agreed to them. */
  protected readonly hasNewTerms = signal(false);
  /** Whether the shop can't be reached, so that its payment options are unknown. */
  protected readonly isOutOfReach = signal(false);
  private readonly hasAnswer = signal(false);
  /** Whether none of the shop's payment options is available for this order. */
  protected readonly hasNoWay = computed(() => this.hasAnswer() && !this.checkout.options().length);
  protected readonly agreement = computed(() => {
    const option = this.checkout.totals().toPay ? this.checkout.option() : undefined;
    return option && isLater(option) ? agreementTo(option) : '';
  });

  /** The notice of the first product that won't arrive in time. */
  protected readonly late = computed(
    () =>
      this.cart
        .lines()
        .flatMap((line) => deliveryMark(line) ?? [])
        .find(({ isInTime }) => !isInTime)?.text,
  );

  constructor() {
    void this.findOptions(inject(DestroyRef));
    void this.compareTerms();
    // Customers can't leave while the order is being sent or the shop is asked for the result of a payment.
    const modals = inject(NgbModal);
    holdWork('payment', () => this.isBusy() && !modals.hasOpenModals());
  }

  private async findOptions(screen: DestroyRef): Promise<void> {
    while (!screen.destroyed && !(await this.checkout.findOptions())) {
      this.isOutOfReach.set(true);
      await new Promise((resolve) => setTimeout(resolve, patienceMs));
    }
    this.isOutOfReach.set(false);
    this.hasAnswer.set(true);
  }

  private async compareTerms(): Promise<void> {
    const email = this.customer.isSignedIn() && this.customer.user()?.Email;
    const reply = email && (await this.shop.checkValidEmailOnly({ email }));
    this.hasNewTerms.set(!!reply && reply.success && reply.data?.termsDate === false);
  }

  protected consent(index: number): void {
    this.checkout.consents.update((given) => given.with(index, true));
  }

  /** Consent can't be withdrawn once it is given. The checkbox isn't disabled, so that it keeps the keyboard focus. */
  protected keep(event: Event, index: number): void {
    if (this.checkout.consents()[index]) event.preventDefault();
  }

  protected read(event: Event, page: (typeof consents)[number]['page']): void {
    event.preventDefault();
    void this.doors.showPage(pageRoute(page));
  }

  protected async order(): Promise<void> {
    const isAgreed = this.hasConsent() && (!this.agreement() || this.checkout.agreed() === this.agreement());
    this.wasRefused.set(!isAgreed);
    if (!isAgreed) return this.findMistake();
    if (!(await this.isReady())) return;
    await this.once(async () => {
      const outcome = await this.checkout.placeOrder();
      if (outcome === 'changed') this.outdated.emit();
      else if (outcome !== 'unpaid') this.ordered.emit(this.checkout.placedNumber());
    });
  }

  /** Checks the order before anything is sent, and shows what is wrong. */
  private async isReady(): Promise<boolean> {
    const { toPay } = this.checkout.totals();
    const limit = EnvironmentConfig.maxCartValue;
    const problem = this.uploads.isAnyBusy()
      ? { title: 'web.upload_is_in_progress_popup_title', text: 'web.checkout_photos_on_their_way' }
      : this.checkout.hasUncheckedCoupon()
        ? { title: 'web.checkout_apply_coupon_code_msg' }
        : !toPay && !this.checkout.coupon()
          ? { title: 'web.checkout_cart_value_zero_tit', text: 'web.checkout_cart_value_zero_msg' }
          : toPay > limit
            ? { title: 'web.cart_limit_text', values: { d: this.prices.formatPrice(limit) } }
            : null;
    if (!problem) return true;
    await this.ask({
      ...problem,
      buttons: [{ answer: 'ok', text: 'web.checkout_confirm_address_default_cta_ok' }],
    });
    return false;
  }

  private async once(work: () => Promise<void>): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    await work().finally(() => this.isBusy.set(false));
  }
}
