/*
 * Collects a message to the shop, with attachments, and sends it. Input goes through `change` into
 * `words`, from which `problems` is recomputed together with the current `code`. Files take their
 * own path through `choose` and `remove`, which update `files` and `problem` together. `send` goes
 * ahead only when no problem is left, consent is given and no request is running; after a
 * successful reply it empties the message but keeps the name and contact details.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { Consent, Control, Field, SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig, services } from '#web/core/edition/environment';
import { dateLocale, pageRoute } from '#web/core/edition/globals';
import { OutsideService, scriptFor } from '#web/core/services/outside-service';
import { Toasts } from '#web/core/toasts';
import { takeFiles } from '#web/photos/intake/chosen-files';
import { attach, type AttachmentProblem } from './attachments';
import { newCode } from './captcha';
import { contactProblems, type ContactWords } from './contact-rules';

interface PersonField {
  readonly name: 'firstName' | 'lastName' | 'email' | 'phone';
  readonly type: string;
  readonly text: string;
  readonly fill: AutoFill;
  /** The expected format of the input. */
  readonly hint?: string;
}

/** The form with which customers write to the shop. */
@Component({
  selector: 'app-contact-us',
  imports: [Consent, Control, Field, IconButton, Icon, OutsideService, Problem, SentForm, TranslatePipe],
  templateUrl: './contact-form.html',
  styleUrl: './contact-form.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactForm {
  private readonly shop = inject(DataService);
  private readonly texts = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  private readonly ask = inject(ASK);
  private readonly doors = inject(DOORS);
  private readonly user = inject(UserSessionService).user;

  protected readonly kilobytes = new Intl.NumberFormat(dateLocale, { maximumFractionDigits: 0 });
  protected readonly picture = `${EnvironmentConfig.RESOURCE_URL_AMAZON}${EnvironmentConfig.oemCode}/web-assets/kontakt.webp`;
  /**
   * Builds the text keys that end in 1 to 7. The chosen key itself is stored as the subject and
   * translated on sending.
   */
  protected readonly subjects = [1, 2, 3, 4, 5, 6, 7].map((number) => `web.contact_us_field_subject_${number}`);
  protected readonly help = scriptFor(services.help);
  protected readonly hasEmail = computed(() => !!this.user()?.Email);

  /** The fields for the customer's name and contact details. */
  protected readonly person: readonly PersonField[] = [
    { name: 'firstName', type: 'text', text: 'web.cancel_order_form_first_name', fill: 'given-name' },
    { name: 'lastName', type: 'text', text: 'web.cancel_order_form_last_name', fill: 'family-name' },
    { name: 'email', type: 'email', text: 'web.cancel_order_form_email', fill: 'email' },
    {
      name: 'phone',
      type: 'tel',
      text: 'web.contact_form_phone',
      fill: 'tel',
      hint: 'web.contact_form_phone_no_format',
    },
  ];

  protected readonly code = signal(newCode());
  protected readonly files = signal<readonly File[]>([]);
  protected readonly problem = signal<AttachmentProblem | null>(null);
  protected readonly isBusy = signal(false);
  protected readonly words = signal<ContactWords>({
    firstName: '',
    lastName: '',
    email: '',
    phone: '',
    subject: '',
    order: '',
    message: '',
    code: '',
  });
  protected readonly hasAgreed = signal(false);
  /**
   * Depends on both signals, so drawing a new code also makes an already copied one count as
   * wrong.
   */
  protected readonly problems = computed(() => contactProblems(this.words(), this.code()));

  constructor() {
    // Customers may sign in while they write.
    effect(() => {
      const { FirstName, LastName, Email } = this.user() ?? {};
      // `update` reads the words without making the effect depend on them, so it runs again when
      // the user changes and not at each key press. A typed name wins over that of the account,
      // but the account's email replaces a typed one. With nobody signed in, everything stays as
      // it is.
      this.words.update((words) => ({
        ...words,
        firstName: words.firstName || FirstName || '',
        lastName: words.lastName || LastName || '',
        email: Email || words.email,
      }));
    });
  }

  protected change(field: keyof ContactWords, value: string): void {
    this.words.update((words) => ({ ...words, [field]: value }));
  }

  /** Shows the privacy policy in a dialog, so that the message isn't lost. */
  protected readPrivacy(event: Event): void {
    event.preventDefault();
    void this.doors.showPage(pageRoute('PRIVACYPOLICY_PREVIEW'));
  }

  protected choose(input: HTMLInputElement): void {
    // `attach` returns the complete list, including the earlier files, so the result replaces the
    // signal's value instead of being appended.
    const { files, problem } = attach(this.files(), takeFiles(input));
    this.files.set(files);
    this.problem.set(problem);
  }

  protected remove(file: File): void {
    // Compares the objects and not their names, so of two files with the same name only the chosen
    // one goes.
    this.files.update((files) => files.filter((each) => each !== file));
    // A refusal for lack of room may no longer hold once a file is gone.
    this.problem.set(null);
  }

  protected changeCode(): void {
    // The copied text belonged to the former code, so both change together.
    this.code.set(newCode());
    this.change('code', '');
  }

  protected async send({ wasSent }: SentForm): Promise<void> {
    // Fields without a problem are present with the value undefined, so the values are tested and
    // not the keys. There is no `await` between this check and setting `isBusy`, so a double click
    // can't send the message twice.
    if (Object.values(this.problems()).some(Boolean) || !this.hasAgreed() || this.isBusy()) return;
    this.isBusy.set(true);
    // Read once before the request, so typing while it runs doesn't alter what is sent.
    const { firstName, lastName, email, phone, subject, order, message } = this.words();
    const reply = await this.shop.addToContactUsRegisteredCustomer({
      firstName,
      lastName,
      email,
      subject: String(this.texts.instant(subject)),
      emailMessage: message,
      orderno: order,
      phoneNo: phone || undefined,
      CosUserName: this.user()?.Username ?? '',
      'attachement[]': this.files(),
    });
    this.isBusy.set(false);
    // Returns before anything is cleared, so the customer can try again with the same message and
    // files.
    if (!reply.success) return this.toasts.error(problemOf(reply));
    this.files.set([]);
    this.words.update((words) => ({ ...words, subject: '', order: '', message: '' }));
    this.hasAgreed.set(false);
    this.changeCode();
    wasSent.set(false);
    await this.ask({
      title: 'web.contact_form_sent_title',
      text: 'web.contact_form_sent_text',
      buttons: [{ answer: 'ok', text: 'web.newsletter_ok_btn' }],
    });
  }
}
