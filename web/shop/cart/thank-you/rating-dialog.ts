/*
 * Collects a star rating with a comment for one order and decides from the result what the
 * customer sees next. The view signal moves from the form to the thanks or the farewell text,
 * while a high rating leaves the dialog for the public rating page. The dialog never removes
 * itself: it emits closed, and the page around it takes it away. The form stays in place when
 * sending fails, so the rating can be sent again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { offerPassword } from '#web/account/password/set-password-dialog';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Problem } from '#web/core/controls/problem';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';

const longestComment = 300;

/**
 * Asks for a rating. Satisfied customers are invited to rate the shop in public, and guests can end their session. Part
 * of the page instead of a modal dialog, so that the order stays accessible.
 */
@Component({
  selector: 'app-ratingmodal',
  imports: [Problem, TranslatePipe],
  templateUrl: './rating-dialog.html',
  styleUrl: './rating-dialog.css',
  host: { role: 'region', 'aria-labelledby': 'rating-title', '(keydown.escape)': 'closed.emit()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RatingDialog {
  private readonly modals = inject(NgbModal);
  private readonly router = inject(Router);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);

  readonly orderNo = input.required<string>();
  readonly couponcode = input<string>();
  readonly closed = output();
  protected readonly longestComment = longestComment;
  protected readonly view = signal<'form' | 'thanks' | 'farewell'>('form');
  protected readonly stars = signal(0);
  protected readonly comment = signal('');
  protected readonly isUnchosen = signal(false);
  protected readonly isBusy = signal(false);
  /**
   * No stars and up to two count as low, three and four as middle, and just five as high. This
   * grouping is separate from the limit in submitStarRating, where four stars already lead to the
   * public rating.
   */
  protected readonly band = computed(() => (this.stars() < 3 ? 'low' : this.stars() < 5 ? 'middle' : 'high'));

  protected choose(stars: number): void {
    this.stars.set(stars);
    this.isUnchosen.set(false);
  }

  protected async submitStarRating(event: Event): Promise<void> {
    event.preventDefault();
    // Zero means that no star was chosen yet. The flag is set before the early return, so that the
    // form can show it, and choose clears it again.
    this.isUnchosen.set(!this.stars());
    // A second submit while the first is still on its way is dropped, so one rating isn't sent
    // twice.
    if (!this.stars() || this.isBusy()) return;
    this.isBusy.set(true);
    // Both inputs are read before the request, so the address opened later names the order that
    // was rated.
    const [orderNo, couponcode] = [this.orderNo(), this.couponcode()];
    const reply = await this.shop
      .getStarRating({
        starsCount: this.stars(),
        comment: this.comment(),
        deviceModel: navigator.userAgent,
        pageSlug: this.router.url,
        firstName: '',
        lastName: '',
        email: this.customer.user()?.Email,
        orderNo,
      })
      .finally(() => this.isBusy.set(false));
    if (!reply.success) return this.toasts.error(problemOf(reply));
    // Three stars end with the thanks view in this dialog. Four or five close it and open the
    // public rating with the order number and coupon.
    if (this.stars() < 4) return this.view.set('thanks');
    this.close();
    await this.router.navigate([pageRoute('THANKYOU_RATING')], { queryParams: { orderNo, couponcode } });
  }

  protected closeModal(): void {
    // Guests see the farewell view first, from which they can end their session. For everyone else
    // the dialog closes at once.
    if (this.customer.isGuest()) this.view.set('farewell');
    else this.close();
  }

  protected close(): void {
    this.closed.emit();
    offerPassword(this.modals, this.customer.user());
  }

  protected async endGuestUserSession(): Promise<void> {
    for (const key of ['createNow', 'SSO_ID', 'auth']) localStorage.removeItem(key);
    this.customer.signOut();
    await this.router.navigateByUrl('/');
  }
}
