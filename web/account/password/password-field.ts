/*
 * Puts a password input into a labelled field, with a button that switches between hidden and
 * readable text once something is typed. The value is shared with the parent in both directions.
 * With isNew, the field also checks the rule for new passwords, shows the requirements and tells
 * the browser that a new password is wanted.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Control, Field } from '#web/core/controls/field';
import type { ProblemText } from '#web/core/controls/problem';
import { longestPassword, newPasswordProblem } from './password-rule';

/** A field for a password, which can be shown while it is typed. */
@Component({
  selector: 'app-password-field',
  imports: [Control, Field, TranslatePipe],
  template: `
    <app-field
      [label]="label()"
      [problem]="problem() || (isNew() ? newPasswordProblem(value()) : '')"
      [refusal]="refusal()"
    >
      <input
        appControl
        class="form-control"
        [id]="name()"
        [name]="name()"
        [attr.ngbAutofocus]="isFirst() ? '' : null"
        [type]="isShown() ? 'text' : 'password'"
        [(value)]="value"
        [autocomplete]="isNew() ? 'new-password' : autocomplete()"
        [maxLength]="longest"
        [readOnly]="isLocked()"
      />
      @if (value()) {
        <button type="button" class="btn btn-light btn-sm" (click)="isShown.set(!isShown())">
          {{ (isShown() ? 'web.my_profile_hide_pass' : 'web.my_profile_show_pass') | translate }}
        </button>
      }
      @if (isNew()) {
        <small>{{ 'web.reg_pass_req_validations' | translate }}</small>
      }
    </app-field>
  `,
  styles: `
    :host {
      display: block;
    }
    input {
      padding-right: 6.5rem;
      background-image: none !important;
    }
    button {
      position: absolute;
      right: 0.625rem;
      top: 0.75rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordField {
  /**
   * Being a model, it lets the parent empty the field as well as read it, as a dialog does after a
   * refusal.
   */
  readonly value = model('');
  /**
   * Serves as both the id and the name of the input, so two password fields on one page need
   * different names.
   */
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  /**
   * Has no effect together with isNew, because the template then uses 'new-password'.
   */
  readonly autocomplete = input<'current-password' | 'new-password'>('current-password');
  /**
   * Takes precedence over the field's own check. If it is empty or null, a field with isNew falls
   * back to newPasswordProblem.
   */
  readonly problem = input<ProblemText | null>();
  /** The shop's objection to the password. */
  readonly refusal = input<string | null>();
  /**
   * Makes the input read-only rather than disabled, so the password can still be focused and
   * shown.
   */
  readonly isLocked = input(false);
  /** Whether the customer chooses a new password, which has to be secure. */
  readonly isNew = input(false, { transform: booleanAttribute });
  /** Whether the field has the focus when the dialog opens. */
  readonly isFirst = input(false, { transform: booleanAttribute });
  /**
   * A template can reach only members of its class, so the imported function and the length limit
   * are repeated as fields.
   */
  protected readonly newPasswordProblem = newPasswordProblem;
  protected readonly longest = longestPassword;
  protected readonly isShown = signal(false);
}
