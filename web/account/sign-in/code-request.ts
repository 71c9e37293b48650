/*
 * Counts down from the sending time that the parent passes in, and emits an event when the
 * customer wants a code; it sends nothing itself. The sending time and a clock signal renewed
 * every second feed one computed value, which the template and `isHeld` read. Without a sending
 * time there is no countdown, and the button shows at once.
 */
import { ChangeDetectionStrategy, Component, computed, effect, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { codeClock, minutes } from './code-clock';

/** Requests a code by e-mail, and shows how long it is valid. */
@Component({
  selector: 'app-code-request',
  imports: [Icon, TranslatePipe],
  template: `
    @if (clock(); as clock) {
      @if (clock.secondsLeft) {
        <p class="sent mb-1" role="status">
          <lib-icon name="mail" /> {{ 'web.login_otp_success_sent_msg' | translate }}
          <span class="num">{{ minutes(clock.secondsLeft) }}</span>
        </p>
      } @else {
        <p class="mb-1" role="status">{{ 'web.login_otp_expired_msg' | translate }}</p>
      }
    } @else {
      {{ 'web.login_pop_up_otp_password_description' | translate }}
    }
    @if (clock()?.secondsToWait; as seconds) {
      <span class="num">{{ 'web.login_otp_remain_btn_txt' | translate }} {{ minutes(seconds) }}</span>
    } @else {
      <button
        type="button"
        class="btn btn-link btn-sm p-0 align-baseline"
        [attr.aria-disabled]="isBusy()"
        (click)="asked.emit()"
      >
        {{ 'web.login_otp_request_btn_txt' | translate }}
      </button>
    }
  `,
  styles: '.sent { color: var(--ok) }',
  host: { class: 'd-block small text-secondary text-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CodeRequest {
  readonly sentAt = input<number | null>(null);
  readonly isBusy = input(false);
  readonly asked = output();
  protected readonly minutes = minutes;
  private readonly now = signal(Date.now());
  /**
   * `null` means that no code was sent, whereas an expired code still gives an object. After 65 s
   * it holds 534 and 55, shown as 8:54 and 0:55.
   */
  protected readonly clock = computed(() => {
    const sentAt = this.sentAt();
    return sentAt === null ? null : codeClock(sentAt, this.now());
  });

  /** Whether a code can be typed in place of the password. */
  readonly isHeld = computed(() => !!this.clock()?.secondsLeft);

  constructor() {
    // Reads only `sentAt`, so the ticks don't restart the timer, but a new sending time does.
    effect((onCleanup) => {
      if (this.sentAt() === null) return;
      // The first tick comes a second later; until then `clock` would use an old time.
      this.now.set(Date.now());
      const timer = setInterval(() => this.now.set(Date.now()), 1000);
      onCleanup(() => clearInterval(timer));
    });
  }
}
