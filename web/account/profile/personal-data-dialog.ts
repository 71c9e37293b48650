/*
 * Shows a dialog for name, e-mail address and birthday, and resolves with the edited values, or
 * with undefined if it was dismissed. `open` has to run right after the dialog is created, because
 * it fills the signals that the checks and `save` work on. `save` normalizes the address, stops at
 * any problem, asks the shop whether a new address already has an account, and only then closes
 * with the tidied values.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { UserProfile } from '#web/api/records/account';
import { hasAccount } from '#web/api/session/has-account';
import { DateField } from '#web/core/controls/date-field';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { hasEmailForm } from '#web/core/controls/email';
import { Control, Field, SentForm } from '#web/core/controls/field';
import type { ProblemText } from '#web/core/controls/problem';
import { isoDay, isPastDay, readDay } from '#web/core/controls/typed-date';
import { longest, tidyField } from '../addresses/address-rules';
import { givenText, shownDay } from './profile-record';

/**
 * The result of the dialog: names are tidied, and the e-mail address is trimmed and in small
 * letters. Compare it only with other lowered addresses.
 */
export interface PersonalData {
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  /** For example "1990-05-17". Missing if the customer hasn't entered one. */
  readonly dateofbirth?: string;
}

/** Lets the customer edit the personal data, and returns them once they are valid. The caller has to save them. */
export async function editPersonalData(modals: NgbModal, profile: UserProfile): Promise<PersonalData | undefined> {
  // With a static backdrop and without the keyboard, neither a click beside the dialog nor Escape
  // discards what was typed.
  const dialog = modals.open(PersonalDataDialog, { centered: true, backdrop: 'static', keyboard: false });
  (dialog.componentInstance as PersonalDataDialog).open(profile);
  // A dismissed dialog rejects its result. That becomes undefined here, so callers only have to
  // check for a missing value.
  return (dialog.result as Promise<PersonalData>).catch(() => undefined);
}

const shortestName = 2;

@Component({
  selector: 'app-personal-data-dialog',
  imports: [Control, DateField, DialogHeader, Field, SentForm, TranslatePipe],
  templateUrl: './personal-data-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PersonalDataDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);

  protected readonly names = [
    { name: 'firstName', label: 'web.my_profile_first_name_label', autocomplete: 'given-name' },
    { name: 'lastName', label: 'web.my_profile_last_name_label', autocomplete: 'family-name' },
  ] as const;
  /**
   * The limit of the first name serves for both names.
   */
  protected readonly longest = longest.firstName!;
  protected readonly hasEmailForm = hasEmailForm;

  protected readonly typed = signal({ firstName: '', lastName: '' });
  protected readonly email = signal('');
  protected readonly birthday = signal('');
  /** Customers can only enter their birthday once. After that, only the shop can change it. */
  protected readonly hasBirthday = signal(false);
  /**
   * An empty birthday is fine, because it is optional. Anything else has to be a day in the past.
   */
  protected readonly birthdayProblem = computed(() =>
    !this.birthday() || isPastDay(this.birthday()) ? '' : 'web.cancel_order_form_date_wrong',
  );
  /**
   * The address at the time of opening, in small letters. `save` doesn't ask the shop about it,
   * because the customer's own account would be found.
   */
  private readonly knownEmail = signal('');
  /**
   * The address that last turned out to have an account. `save` stops at once while the field
   * still contains it, without another request.
   */
  protected readonly takenEmail = signal('');
  protected readonly isBusy = signal(false);

  open(profile: UserProfile): void {
    this.typed.set({ firstName: givenText(profile.FirstName), lastName: givenText(profile.LastName) });
    this.email.set(givenText(profile.userEmail));
    this.knownEmail.set(givenText(profile.userEmail).toLowerCase());
    this.birthday.set(shownDay(profile.Dateofbirth));
    // Has to follow the line that sets the birthday. A stored date that can't be read is shown as
    // empty, so it counts as missing and can be entered.
    this.hasBirthday.set(!!this.birthday());
  }

  protected change(name: 'firstName' | 'lastName', value: string): void {
    this.typed.update((typed) => ({ ...typed, [name]: value }));
  }

  protected tidy(name: 'firstName' | 'lastName'): void {
    this.change(name, tidyField(name, this.typed()[name]));
  }

  protected nameProblem(name: 'firstName' | 'lastName'): ProblemText | undefined {
    const { length } = this.typed()[name];
    if (length > this.longest) return { text: 'web.character_limit_title', values: { d: this.longest } };
    // Only a single character is too short: "A" gives the message with the minimum of 2, while an
    // empty name gives none.
    const isTooShort = length === shortestName - 1;
    return isTooShort ? { text: 'web.character_minimum_title', values: { d: shortestName } } : undefined;
  }

  protected async save(): Promise<void> {
    const email = this.email().trim().toLowerCase();
    // Written back, so that the field shows the address that is checked and returned.
    this.email.set(email);
    const isWrong = this.birthdayProblem() || this.names.some(({ name }) => this.nameProblem(name));
    if (this.isBusy() || isWrong || !hasEmailForm(email) || email === this.takenEmail()) return;
    this.isBusy.set(true);
    // The shop is only asked if the address differs from the known one. Meanwhile `isBusy` keeps a
    // second click from sending another request.
    const isTaken = email !== this.knownEmail() && (await hasAccount(this.shop, email));
    this.isBusy.set(false);
    if (isTaken) return this.takenEmail.set(email);
    const { firstName, lastName } = this.typed();
    // A birthday that was there from the start isn't returned, so `dateofbirth` is undefined then.
    // A new one is read in the format of the field and returned like "1990-05-17".
    const birthday = this.hasBirthday() ? null : readDay(this.birthday());
    this.modal.close({
      firstName: tidyField('firstName', firstName),
      lastName: tidyField('lastName', lastName),
      email,
      dateofbirth: birthday ? isoDay(birthday) : undefined,
    } satisfies PersonalData);
  }
}
