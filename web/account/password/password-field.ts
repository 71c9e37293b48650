import { booleanAttribute, ChangeDetectionStrategy, Component, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { longestPassword } from './password-rule';

/** A field for a password, which can be shown while it is typed. */
@Component({
  selector: 'app-password-field',
  imports: [TranslatePipe],
  template: `
    <div class="form-floating">
      <input
        class="form-control"
        [class.is-invalid]="isWrong()"
        [id]="name()"
        [name]="name()"
        [attr.ngbAutofocus]="isFirst() ? '' : null"
        [type]="isShown() ? 'text' : 'password'"
        [value]="value()"
        [placeholder]="label() | translate"
        [autocomplete]="autocomplete()"
        [maxLength]="longest"
        [readOnly]="isLocked()"
        [attr.aria-invalid]="isWrong()"
        [attr.aria-describedby]="name() + '-note'"
        (input)="value.set($any($event.target).value)"
      />
      <label [for]="name()">{{ label() | translate }}</label>
      @if (value()) {
        <button type="button" class="btn btn-light btn-sm" (click)="isShown.set(!isShown())">
          {{ (isShown() ? 'web.my_profile_hide_pass' : 'web.my_profile_show_pass') | translate }}
        </button>
      }
    </div>
    <div class="small mt-2" [id]="name() + '-note'"><ng-content /></div>
  `,
  styles: `
    input {
      padding-right: 6.5rem;
      background-image: none !important;
    }
    button {
      position: absolute;
      right: 0.625rem;
      top: 0.75rem;
    }
    .small:empty {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordField {
  readonly value = model('');
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  readonly autocomplete = input<'current-password' | 'new-password' | 'one-time-code'>('current-password');
  readonly isWrong = input(false);
  readonly isLocked = input(false);
  /** Where the dialog begins. */
  readonly isFirst = input(false, { transform: booleanAttribute });
  protected readonly longest = longestPassword;
  protected readonly isShown = signal(false);
}
