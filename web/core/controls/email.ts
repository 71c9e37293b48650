import { Directive, forwardRef } from '@angular/core';
import { AbstractControl, NG_VALIDATORS, ValidationErrors, Validator } from '@angular/forms';

const localPart = /^[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*$/;
const domain = /^([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z]{2,}$/i;

/** Whether the shop can write to this address: plain letters in front of the "@", and no example domain behind it. */
export function isEmailAddress(text: string): boolean {
  const [name = '', host = '', ...rest] = text.split('@');
  return (
    !rest.length &&
    text.length <= 254 &&
    localPart.test(name) &&
    domain.test(host) &&
    host.toLowerCase() !== 'example.com'
  );
}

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
