/*
 * Plays through the renewal of an expired session in a real document: the former address is
 * refused, a new one gets a code, and the code signs the customer in. The customer and the shop
 * are replaced by small objects, so no request leaves the test. The steps build on each other and
 * have to keep their order.
 */
import { TestBed } from '@angular/core/testing';
import { NgbConfig } from '@ng-bootstrap/ng-bootstrap';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { SessionEndDialog } from './session-end-dialog';

it('continues an expired session with a code for the address that the customer has now', async () => {
  const customer = {
    endedUser: () => ({ Email: 'clara@example.com' }),
    requestCode: vi.fn(async () => ({ success: true })),
    signIn: vi.fn(async () => ({ success: true })),
  };
  // Just the new address is known, so the first request for a code has to fail before
  // `requestCode` is reached.
  const checkValidEmailOnly = async ({ email }: { email: string }) =>
    email === 'clara@neu.test' ? { success: true } : { success: false, errorCode: 4 };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: UserSessionService, useValue: customer },
      { provide: DataService, useValue: { checkValidEmailOnly } },
    ],
  });
  TestBed.inject(NgbConfig).animation = false;
  const dialog = TestBed.inject(NgbModal).open(SessionEndDialog);
  // Searches the whole document, because the modal is attached to the body and there is no fixture
  // around it.
  const find = <Found extends HTMLElement>(selector: string) => document.querySelector<Found>(selector);
  const label = () => find('app-password-field label')?.textContent?.trim();
  await expect.poll(label).toContain('web.session_timeout_password_field_label');
  const type = (selector: string, text: string) => {
    const field = find<HTMLInputElement>(selector)!;
    field.value = text;
    // Setting `value` from a script fires no event, so the signal behind the field would keep its
    // former text.
    field.dispatchEvent(new Event('input'));
  };
  // Nobody has the former address any more.
  find('app-code-request button')!.click();
  await expect.poll(() => document.body.textContent).toContain('web.email_verify_popup_msg_user_not_exists');
  // Checked after the message has appeared. Before that, the check of the address might still be
  // running and this would prove nothing.
  expect(customer.requestCode).not.toHaveBeenCalled();
  type('#session-email', 'clara@neu.test');
  // Passes the typed address on to the code request before its button is clicked.
  TestBed.tick();
  find('app-code-request button')!.click();
  await expect.poll(label).toContain('web.non_verified_user_otp_field_label_pass');
  expect(customer.requestCode).toHaveBeenCalledWith({ email: 'clara@neu.test', newsletter: false });
  type('#session-password', '123456');
  find('button[type=submit]')!.click();
  expect(await dialog.result).toBe('signed-in');
  expect(customer.signIn).toHaveBeenCalledWith({ email: 'clara@neu.test', password: '123456' });
});
