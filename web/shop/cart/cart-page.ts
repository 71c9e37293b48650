import { Location } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  runInInjectionContext,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { offerMigration } from '#web/account/migration/offer-migration';
import { retryWhenBack } from '#web/api/mend-when-back';
import { Counts } from '#web/api/session/counts';
import { UserSessionService } from '#web/api/session/user-session-service';
import { noteProducts, startMeasuring } from '#web/core/analytics';
import { mistakeFinder } from '#web/core/controls/field';
import { IconButton } from '#web/core/controls/icon-button';
import { TryAgain } from '#web/core/controls/try-again';
import { DOORS } from '#web/core/doors';
import { edition } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { type HoldsWork, watchPage } from '#web/core/leaving';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import type { CmsPage } from '#web/shop/content/pages/page';
import { PageHost } from '#web/shop/content/pages/page-host';
import { Thanks } from '#web/shop/payment/thanks';
import { CartStore } from './cart-store';
import { CheckoutStore } from './checkout-store';
import { DeliveryStore } from './delivery-store';
import { soldItem } from './model/sold-item';
import type { PaymentPage } from './payment-page/payment-page';
import { AddressStep } from './steps/address-step';
import { CartLines } from './steps/cart-lines';
import { ReviewStep } from './steps/review-step';
import { CartSummary } from './summary/cart-summary';
import { CouponField } from './summary/coupon-field';
import { PayBar } from './summary/pay-bar';
import { PaymentArea } from './summary/payment-area';

const steps = [
  { name: 'web.mycart_stepper_itemcart', title: 'web.mycart_title_txt', next: 'web.mycart_continue_to_address_btn' },
  { name: 'web.mycart_stepper_address', title: 'web.mycart_left_panel_address_txt', next: 'web.mycart_next_btn' },
  { name: 'web.mycart_stepper_coupon', title: 'web.coupon_title_txt', next: '' },
] as const;

/** The cart with its steps: products, addresses and payment. */
@Component({
  selector: 'app-cart-page',
  imports: [
    AddressStep,
    CartLines,
    PageHost,
    CouponField,
    IconButton,
    CartSummary,
    PayBar,
    PaymentArea,
    ReviewStep,
    RouterOutlet,
    TranslatePipe,
    TryAgain,
  ],
  providers: [CartStore, DeliveryStore, CheckoutStore],
  templateUrl: './cart-page.html',
  styleUrl: './cart-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartPage implements HoldsWork {
  /** The content page that is shown while the cart is empty. */
  readonly pageData = input<CmsPage | null>(null);
  /** The step from the address, so that the browser's Back button returns to the previous step. */
  readonly at = input<string>();

  private readonly injector = inject(Injector);
  private readonly findMistake = mistakeFinder();
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly customer = inject(UserSessionService);
  private readonly doors = inject(DOORS);
  private readonly thanks = inject(Thanks);
  private readonly toasts = inject(Toasts);
  protected readonly cart = inject(CartStore);
  protected readonly delivery = inject(DeliveryStore);
  protected readonly checkout = inject(CheckoutStore);

  private readonly title = viewChild<ElementRef<HTMLElement>>('title');
  protected readonly steps = steps;
  /** The furthest step that the customer has reached since the cart was loaded. */
  private readonly reached = signal(0);
  protected readonly step = computed(() => Math.min(Number(this.at() ?? 0), this.reached()));
  protected readonly isPaying = signal(false);
  protected readonly isChecking = signal(false);
  /** Whether the customer tried to continue while something was missing. */
  protected readonly wasStopped = signal(false);
  protected readonly isEmpty = computed(() => this.cart.state() === 'ready' && !this.cart.settings().items.length);

  constructor() {
    // Reloads the cart when the session changes.
    const token = computed(() => this.customer.user()?.auth);
    let wasHere = false;
    effect(() => {
      const isHere = token() !== undefined;
      untracked(() => (isHere ? void this.load() : this.askToSignIn(wasHere)));
      wasHere = isHere;
    });
    retryWhenBack(
      () => this.cart.state() === 'failed',
      () => this.load(),
    );
    // Reloads the cart when another window has added or removed something. Only in the first step, because the cart is
    // compared with the shop's again before ordering.
    const { cartElsewhere } = inject(Counts);
    effect(() => {
      const isOther = this.step() === 0 && ![null, this.cart.settings().items.length].includes(cartElsewhere());
      if (isOther && this.cart.state() === 'ready') untracked(() => void this.cart.load());
    });
    // A delivery that isn't possible any more closes the later steps, also to the browser's Forward button.
    effect(() => {
      if (this.step() !== 1 || !this.delivery.problem()) return;
      this.reached.set(1);
      this.checkout.isHandedOver.set(false);
    });
    void startMeasuring();
    // Starts each new step at its top, also for keyboard users.
    let shown = 0;
    afterRenderEffect(() => {
      const step = this.step();
      window.scrollTo({ top: 0 });
      if (step !== shown) this.title()?.nativeElement.focus({ preventScroll: true });
      shown = step;
    });
  }

  /** Loads the cart and returns to its first step. */
  protected async load(): Promise<void> {
    // If the session has ended in the meantime, the customer is already being asked about it.
    if (!this.customer.user()) return;
    this.offerAccount();
    this.reached.set(0);
    if (this.at()) void this.router.navigate([], { replaceUrl: true });
    await Promise.all([this.cart.load(), this.delivery.load(), this.thanks.thankIfPaid()]);
    if (this.delivery.profile()?.migrated === 'No') runInInjectionContext(this.injector, () => void offerMigration());
  }

  /** Editors and lists of projects need the options that were just chosen here. */
  async canDeactivate(): Promise<boolean> {
    await this.cart.optionsStored;
    return true;
  }

  protected goTo(step: number): void {
    if (step < this.step()) this.location.historyGo(step - Number(this.at() ?? 0));
  }

  protected async next({ detail: clicks }: MouseEvent): Promise<void> {
    // The second click of a double-click would skip the next step.
    if (clicks > 1) return;
    const step = this.step();
    const isHere = watchPage(this.router);
    // Pressing the button takes the focus from the quantity field, which only then sends its value to the shop.
    if (!(await this.cart.areChangesAccepted())) return;
    const isStopped = step === 0 ? !(await this.canOrder()) : this.delivery.problem() !== '';
    this.wasStopped.set(isStopped);
    if (isStopped) return this.findMistake();
    // No address can be entered without the countries, so they are loaded again if that failed before.
    if (!this.delivery.billingCountries().length) await this.delivery.load();
    if (!this.delivery.billingCountries().length) return this.toasts.error(noAnswer());
    // The button may have been pressed again in the meantime.
    if (!isHere() || step !== this.step()) return;
    if (step === 1) void noteProducts('begin_checkout', this.cart.lines().map(soldItem));
    if (step < 1 || !edition.hasPaymentPage) {
      this.reached.set(step + 1);
      return void this.router.navigate([], { queryParams: { at: step + 1 } });
    }
    this.checkout.isHandedOver.set(true);
    await this.router.navigateByUrl(pageRoute('CHECKOUT_PREVIEW'));
  }

  /** Whether nothing in the cart prevents the order. Asks about projects that have changed since they were added. */
  private async canOrder(): Promise<boolean> {
    if (!this.cart.canOrder() || this.isChecking()) return false;
    this.isChecking.set(true);
    return this.cart.confirmProjects(this.cart.lines(), 'cart').finally(() => this.isChecking.set(false));
  }

  /** Connects the payment page, which is a child route so that the cart's stores stay alive. */
  protected showPayment(page: PaymentPage): void {
    this.isPaying.set(true);
    page.ordered.subscribe((orderNumber) => this.thank(orderNumber));
    page.left.subscribe(() => this.reached.set(0));
    page.outdated.subscribe(() => {
      this.checkout.isHandedOver.set(false);
      void this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
      void this.load();
    });
  }

  protected thank(orderNumber: string): void {
    void this.thanks.thank(orderNumber);
  }

  /** Asks visitors without a session to sign in, unless they have just signed out in this or another window. */
  private askToSignIn(hasLeft: boolean): void {
    this.cart.clear();
    if (this.customer.sessionEnd()) return;
    void (hasLeft ? this.router.navigateByUrl('/') : this.doors.signIn({ reason: 'cart' }));
  }

  /** Tells guests, once per computer, that an account keeps the cart. */
  private offerAccount(): void {
    if (!this.customer.isGuest() || localStorage.getItem('isUserTypeGuest')) return;
    localStorage.setItem('isUserTypeGuest', 'true');
    void this.doors.signIn({ reason: 'cart' });
  }
}
