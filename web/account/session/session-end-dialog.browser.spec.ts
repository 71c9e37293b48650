import { TestBed } from '@angular/core/testing';
import { NgbConfig } from '@ng-bootstrap/ng-bootstrap';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { UserSessionService } from '#web/api/session/user-session-service';
import { SessionEndDialog } from './session-end-dialog';

it('continues an expired session with a mailed code', async () => {
  const customer = {
    endedUser: () => ({ Email: 'clara@example.com' }),
    requestCode: vi.fn(async () => ({ success: true })),
    signIn: vi.fn(async () => ({ success: true })),
  };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: UserSessionService, useValue: customer }],
  });
  TestBed.inject(NgbConfig).animation = false;
  const dialog = TestBed.inject(NgbModal).open(SessionEndDialog);
  const find = <Found extends HTMLElement>(selector: string) => document.querySelector<Found>(selector);
  const label = () => find('app-field label')?.textContent?.trim();
  await expect.poll(label).toContain('web.session_timeout_password_field_label');
  find('app-code-request button')!.click();
  await expect.poll(label).toContain('web.non_verified_user_otp_field_label_pass');
  expect(customer.requestCode).toHaveBeenCalledWith({ email: 'clara@example.com', newsletter: false });
  const field = find<HTMLInputElement>('#session-password')!;
  field.value = '123456';
  field.dispatchEvent(new Event('input'));
  find('button[type=submit]')!.click();
  expect(await dialog.result).toBe('signed-in');
  expect(customer.signIn).toHaveBeenCalledWith({ email: 'clara@example.com', password: '123456' });
});
