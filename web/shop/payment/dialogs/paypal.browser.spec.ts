/*
 * Runs the PayPal dialog in a browser without loading PayPal's library, and checks the outcome it
 * closes with and whether the shop is told. The test intercepts the script element and keeps the
 * options that the dialog passes to `Buttons`. It then plays PayPal's part by calling `onApprove`
 * with a prepared answer.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { provideTranslateService } from '@ngx-translate/core';
import { afterEach, expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import type { PaypalOptions, PaypalOrder } from './libraries';
import { PaypalDialog } from './paypal-dialog';

afterEach(() => {
  vi.restoreAllMocks();
  // `restoreAllMocks` undoes only the spy on `document.head`; this global is a plain assignment
  // and would otherwise remain for the next case.
  delete window.paypal;
});

const answer = async (status: string): Promise<PaypalOrder> => ({
  status,
  purchase_units: [{ payments: { authorizations: [{ id: 'A1' }] } }],
});

it.each([
  ['authorised', () => answer('COMPLETED'), 'paid', 1],
  ['pending', () => answer('PENDING'), 'unpaid', 0],
  ['unknown without an answer', () => Promise.reject(new Error('offline')), 'unknown', 0],
])('closes a PayPal payment with the state that it has there: %s', async (_, authorize, outcome, records) => {
  let address = '';
  // The script never enters the page, so nothing is requested. Its `onload` runs at once, so
  // `window.paypal` has to be set before the dialog gets its request.
  vi.spyOn(document.head, 'append').mockImplementation((script) => {
    address = (script as HTMLScriptElement).src;
    (script as HTMLScriptElement).onload!(new Event('load'));
  });
  let buttons: PaypalOptions | undefined;
  const shown = { render: async () => {}, close: async () => {} };
  window.paypal = { Buttons: (options) => ((buttons = options), shown) };
  const updatePaymentOrder = vi.fn(async () => ({ success: true }));
  const close = vi.fn();
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideZonelessChangeDetection(),
      provideTranslateService(),
      { provide: DataService, useValue: { updatePaymentOrder } },
      { provide: NgbActiveModal, useValue: { close } },
    ],
  });
  const { componentInstance: dialog } = TestBed.createComponent(PaypalDialog);
  const bill = { orderNumber: '4711', amount: 38.4, currency: 'SEK', countryCode: 'SE', returnTo: '' };
  dialog.request.set({ bill, settings: { clientId: outcome, paypalAction: 'clientSide' } as never });
  await vi.waitFor(() => expect(buttons).toBeDefined());
  // PayPal's buttons assume dollars, unless the library's address names another currency.
  expect(new URL(address).searchParams.get('currency')).toBe('SEK');
  await buttons!.onApprove({}, { order: { authorize } });
  // Giving up after the answer must not change an outcome already reported, so the first call of
  // `close` is the one compared.
  dialog.giveUp();
  expect(close.mock.calls[0]).toEqual([outcome]);
  expect(updatePaymentOrder).toHaveBeenCalledTimes(records);
});
