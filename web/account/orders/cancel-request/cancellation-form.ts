/*
 * Collects a cancellation request, checks it while the customer types and sends it with the answer
 * to a captcha. All typed words live in the one signal `cancelOrderForm`, from which the problems
 * and the incomplete state are derived. A successful submit goes on to `confirm`, which empties
 * the form and fetches a new captcha for another request. A refused captcha only replaces the
 * picture and its answer, so the other fields keep their words.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { minutes } from '#web/account/sign-in/code-clock';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ASK } from '#web/core/ask';
import { DateField } from '#web/core/controls/date-field';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { isoDay, readDay } from '#web/core/controls/typed-date';
import { noAnswer } from '#web/core/no-answer';
import { BlockHeading, type HeadedRecord } from '#web/shop/content/parts/block-heading';
import { emptyRequest, type RequestField, requestProblems } from './cancellation-rules';
import { Captcha } from './captcha';

/** Time for the customer to see that the request was sent. */
const confirmationDelayMs = 1500;

interface TextField {
  readonly name: RequestField;
  /** Text key. The key of the placeholder begins with it, or with `example`. */
  readonly label: string;
  readonly example?: string;
  /** Value for the `autocomplete` attribute. */
  readonly fill?: string;
}

/**
 * The request also has `message` and `captcha`, which are not in this list although
 * `requestProblems` demands a captcha answer.
 */
const fields: readonly TextField[] = [
  { name: 'orderNo', label: 'web.cancel_order_form_order_no', example: 'web.cancel_order_form_order_number' },
  { name: 'orderDate', label: 'web.cancel_order_form_order_date' },
  { name: 'fname', label: 'web.cancel_order_form_first_name', fill: 'given-name' },
  { name: 'lname', label: 'web.cancel_order_form_last_name', fill: 'family-name' },
  { name: 'email', label: 'web.cancel_order_form_email', fill: 'email' },
  { name: 'couponCode', label: 'web.cancel_order_form_coupon_code' },
];

/** Form for asking the shop to cancel an order, with or without signing in. */
@Component({
  selector: 'app-cancellation-form',
  imports: [BlockHeading, Control, DateField, Field, IconButton, Icon, Problem, SentForm, TranslatePipe],
  providers: [Captcha],
  templateUrl: './cancellation-form.html',
  styleUrl: './cancellation-form.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CancellationForm {
  readonly componentData = input<HeadedRecord | readonly HeadedRecord[]>();
  private readonly shop = inject(DataService);
  private readonly ask = inject(ASK);
  protected readonly captcha = inject(Captcha);

  /**
   * Accepts one record, a list or nothing. A list gives its first record, and an empty list or a
   * missing input gives an empty object.
   */
  protected readonly heading = computed(() => [this.componentData() ?? {}].flat()[0] ?? {});
  protected readonly fields = fields;
  protected readonly cancelOrderForm = signal(emptyRequest);
  /**
   * The coupon code and the message have no rule in `requestProblems`, so they may stay empty
   * without making the form incomplete.
   */
  protected readonly problems = computed(() => requestProblems(this.cancelOrderForm()));
  protected readonly isIncomplete = computed(() => Object.keys(this.problems()).length > 0);
  protected readonly isSending = signal(false);
  protected readonly isAccepted = signal(false);
  protected readonly captchaProblem = signal('');
  protected readonly silence = noAnswer();
  protected readonly problem = signal('');

  protected readonly timeLeft = computed(() => minutes(this.captcha.secondsLeft()));

  constructor() {
    void this.captcha.load();
  }

  protected change(name: RequestField, value: string): void {
    // Builds a new object, because the signal starts with the shared constant `emptyRequest`,
    // which must stay empty for later resets.
    this.cancelOrderForm.update((words) => ({ ...words, [name]: value }));
  }

  protected async refreshCaptcha(): Promise<void> {
    this.captchaProblem.set('');
    await this.renewCaptcha();
  }

  /**
   * Empties the old answer along with the picture, since it can't match the next one. Leaves
   * `captchaProblem` alone, so that `onSubmit` can show why the answer was refused.
   */
  private renewCaptcha(): Promise<void> {
    this.change('captcha', '');
    return this.captcha.load();
  }

  protected async onSubmit(form: SentForm): Promise<void> {
    const { orderNo, orderDate, fname, lname, captcha, ...words } = this.cancelOrderForm();
    const day = readDay(orderDate);
    // `readDay` is checked here as well because the date is needed as a parsed day below. The
    // check of `isSending` stops a second submit while the first is under way.
    if (this.isIncomplete() || !day || this.isSending()) return;
    this.problem.set('');
    this.isSending.set(true);
    // The spread adds the coupon code, the message and the email as typed, so the trimmed email
    // has to come after it. The date gets the current local time as hours and minutes, for example
    // "14:05", because the customer only enters a day.
    const reply = await this.shop.orderCancelRequest({
      orderNumber: orderNo.trim(),
      firstName: fname.trim(),
      lastName: lname.trim(),
      ...words,
      email: words.email.trim(),
      orderDate: `${isoDay(day)} ${new Date().toTimeString().slice(0, 5)}`,
      captchaToken: this.captcha.token,
      captchaInput: captcha.trim(),
    });
    this.isSending.set(false);
    if (reply.success) return this.confirm(form);
    // A reply counts as a captcha problem if its message or error code contains "captcha" in any
    // case. Other failures keep the current picture and answer. A message without white space,
    // such as "INVALID_CAPTCHA", is taken for a code and replaced by a general text.
    if (!/captcha/i.test(`${reply.message} ${reply.errorCode ?? ''}`)) {
      this.captchaProblem.set('');
      this.problem.set(problemOf(reply));
      return;
    }
    // Some shops only reply with an error code.
    this.captchaProblem.set(/\s/.test(reply.message) ? reply.message : 'web.contact_form_wrong_code');
    await this.renewCaptcha();
  }

  /**
   * Keeps the typed words visible for the delay, then empties the fields and resets `wasSent`
   * before the popup opens. The new captcha is loaded only after the popup is answered, so its
   * time doesn't run down behind it.
   */
  private async confirm({ wasSent }: SentForm): Promise<void> {
    this.isAccepted.set(true);
    this.captchaProblem.set('');
    this.captcha.clear();
    await new Promise((resolve) => setTimeout(resolve, confirmationDelayMs));
    this.cancelOrderForm.set(emptyRequest);
    wasSent.set(false);
    await this.ask({
      title: 'web.cancel_order_form_cancel_popup_title',
      text: 'web.cancel_order_form_cancel_popup_subtitle',
      buttons: [{ answer: 'ok', text: 'web.cancel_order_form_cancel_popup_ok_btn' }],
    });
    // Ready for a request about another order.
    this.isAccepted.set(false);
    await this.refreshCaptcha();
  }
}
