import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { hasEmailForm } from '#web/core/controls/email';
import { Consent, Control, Field, SentForm } from '#web/core/controls/field';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { DOORS, type SignInRequest } from '#web/core/doors';
import { Toasts } from '#web/core/toasts';
import type { ForgottenPassword } from '../password/forgot-password-dialog';
import { PasswordField } from '../password/password-field';
import { noteEntry } from './analytics';
import { CodeRequest } from './code-request';
import { oldShopChoices, openOldShop } from './old-shop';
import { offersNewsletter, type Step } from './sign-in-steps';
import { SignInStore } from './sign-in-store';

/** Heading and button of the form in each of its states. */
const words: Partial<Record<Step, { title: string; button: string }>> = {
  'sign-in': { title: 'web.login_cta_txt', button: 'web.login_cta_txt' },
  registration: { title: 'web.registration_pop_up_txt_1', button: 'web.registration_cta_txt' },
};
const neutralWords = { title: 'web.login_popup_top_txt', button: 'web.registration_cta_txt_default' };

/** Texts that tell customers why they should sign in before they continue. */
const reasons: Partial<Record<NonNullable<SignInRequest['reason']>, string>> = {
  photos: 'web.myphotos_guest_login_tooltip',
  editor: 'web.guest_session_termination_txt',
};

/**
 * Signs in and registers customers. The e-mail address decides which of the two, so that customers don't have to know
 * whether they have an account.
 */
@Component({
  selector: 'app-login',
  imports: [
    CodeRequest,
    Consent,
    Control,
    Field,
    IconButton,
    NgTemplateOutlet,
    PasswordField,
    Problem,
    SentForm,
    TranslatePipe,
  ],
  providers: [SignInStore],
  templateUrl: './sign-in-dialog.html',
  styleUrl: './sign-in-dialog.css',
  // The styles also apply to the dialog's frame, which is outside this component.
  encapsulation: ViewEncapsulation.None,
  host: { '(window:storage)': 'seeOtherWindow($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInDialog {
  private readonly modal = inject(NgbActiveModal);
  private readonly store = inject(SignInStore);
  private readonly customer = inject(UserSessionService);
  private readonly texts = inject(TranslateService);
  private readonly doors = inject(DOORS);
  private readonly emailField = viewChild<ElementRef<HTMLInputElement>>('emailField');
  private readonly form = viewChild(SentForm);
  protected readonly codeRequest = viewChild(CodeRequest);

  readonly request = signal<SignInRequest>({});
  protected readonly state = this.store.state;
  protected readonly words = computed(() => words[this.state().step] ?? neutralWords);
  protected readonly offersNewsletter = computed(
    () => offersNewsletter(this.state()) && !this.state().account.isSubscribed,
  );
  /** Whether the customer is being signed in. Nothing may change until the shop has answered. */
  protected readonly isEntering = computed(() =>
    ['sign-in', 'register'].includes(this.state().pendingRequest?.kind ?? ''),
  );
  /** Whether the button was pressed and the shop hasn't answered yet. */
  protected readonly isBusy = computed(() => {
    const { pendingRequest } = this.state();
    return this.isEntering() || (pendingRequest?.kind === 'check' && !!pendingRequest.entry);
  });
  protected readonly reason = computed(() => reasons[this.request().reason ?? 'account']);
  protected readonly canBeGuest = computed(() => this.request().reason !== 'account' && !this.request().needsAccount);
  protected readonly guestProblem = signal('');

  protected readonly email = signal('');
  protected readonly password = signal('');
  protected readonly newsletter = signal(false);
  protected readonly terms = signal(false);
  protected readonly isNoEmail = computed(() => !!this.email() && !hasEmailForm(this.email().trim()));

  protected readonly oldShop = computed(() => {
    const { step } = this.state();
    const address = String(this.texts.instant('web.register_existinguser_cta_url'));
    const choices = step === 'moving' || step === 'old-shop' ? oldShopChoices[step] : [];
    // Answers that lead to the older shop need its address.
    return { address, choices: choices.filter(({ moves }) => !moves || /^https?:\/\//.test(address)) };
  });

  constructor() {
    const toasts = inject(Toasts);
    effect(() => {
      const { email } = this.request();
      if (email) untracked(() => this.type(email));
    });
    const end = computed(() => this.state().outcome);
    effect(() => {
      const outcome = end();
      if (!outcome) return;
      // Toasts also read signals, whose changes would run this effect again.
      untracked(() => {
        noteEntry(outcome, this.customer.user());
        if (outcome === 'registered') toasts.success('web.registration_pop_up_thankyou_msg');
        this.modal.close(outcome);
      });
    });
    // The fields of a new step show no errors until the customer submits that step.
    const step = computed(() => this.state().step);
    effect(() => {
      step();
      untracked(this.form)?.wasSent.set(false);
    });
    // The password field gets the focus if the password is missing or wrong, or if a code was sent.
    const awaited = computed(() => this.state().problems.password ?? this.state().codeSentAt);
    afterRenderEffect(() => awaited() !== null && document.getElementById('sign-in-password')?.focus());
    // Focuses the e-mail field once, when the form appears.
    afterRenderEffect(() => this.emailField()?.nativeElement.focus());
  }

  protected type(email: string): void {
    this.email.set(email);
    this.store.send({ type: 'email', email: hasEmailForm(email.trim()) ? email.trim().toLowerCase() : null });
  }

  protected submit(): void {
    const email = this.email().trim().toLowerCase();
    this.store.send({
      type: 'submit',
      entry: {
        email: hasEmailForm(email) ? email : '',
        password: this.password(),
        newsletter: this.newsletter(),
        terms: this.terms(),
      },
    });
  }

  protected requestCode(): void {
    this.password.set('');
    this.store.send({ type: 'code', email: this.state().email });
  }

  protected resendLink(): void {
    this.store.send({ type: 'resend' });
  }

  protected answerOldShop(moves: boolean): void {
    if (moves) openOldShop(this.oldShop().address);
    this.store.send({ type: 'chosen', moves });
  }

  protected showPage(event: Event, page: 'terms' | 'privacy'): void {
    event.preventDefault();
    void this.doors.showPage(`/app/${this.texts.instant(`web.registration_popup_bottom_${page}_link`)}`);
  }

  protected forgotPassword(): void {
    const forgotten: ForgottenPassword = { email: this.email().trim(), isFirstTime: this.state().account.isFirstTime };
    this.modal.close(forgotten);
  }

  /** Goes on without an account, but with a session that keeps cart and photos. */
  protected async beGuest(): Promise<void> {
    const reply = await this.customer.ensureSession();
    if (reply.success) this.modal.close('guest');
    else this.guestProblem.set(problemOf(reply));
  }

  /** Closes the dialog if the customer has signed in in another window, unless another customer is expected. */
  protected seeOtherWindow({ key }: StorageEvent): void {
    const { email } = this.request();
    const isWanted = this.customer.isSignedIn() && (!email || this.customer.user()?.Email === email);
    if (key === 'userInfo' && isWanted && !this.isEntering()) this.modal.close('signed-in');
  }

  protected close(): void {
    if (!this.isEntering()) this.modal.close('closed');
  }
}
