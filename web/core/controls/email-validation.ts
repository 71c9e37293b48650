import { Directive, forwardRef } from '@angular/core';
import { AbstractControl, NG_VALIDATORS, ValidationErrors, Validator } from '@angular/forms';
import { isEmailAddress } from './email';

/** Gives a filled field without a usable address the error `invalidEmail`. Whether it may be empty is another rule. */
export const emailValidator = ({ value }: AbstractControl<string | null>): ValidationErrors | null =>
  !value || isEmailAddress(value) ? null : { invalidEmail: true };

@Directive({
  selector: '[appEmailValidation]',
  providers: [{ provide: NG_VALIDATORS, useExisting: forwardRef(() => EmailValidationDirective), multi: true }],
})
export class EmailValidationDirective implements Validator {
  readonly validate = emailValidator;
}
