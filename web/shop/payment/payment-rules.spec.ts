/*
 * Checks the rules that decide what customers may pay with and what an answer about a payment
 * means. Most tests are tables of inputs and expected results for plain functions. Where the shop
 * or the provider's library is needed, small objects with just the required methods take its
 * place, so no request leaves the test. Options are compared as joined text, which checks their
 * order too.
 */
import { describe, expect, it, vi } from 'vitest';
import { isPostalCode } from '#web/api/country';
import { readAnswer } from './answers';
import { CardAttempts, isSettled, type PaymentDesk } from './card-attempts';
import { type DropInOptions, startCheckout } from './dialogs/libraries';
import { mayOwe, optionsForOrder, optionsForOutstanding } from './payment-options';
import { readReturn } from './payment-return';

// A lost reply and a server error both read as "silent", not as a refusal, because the money may
// have been taken. The shop's own refusal keeps its message, while an unknown reason code falls
// back to the general text 0.
it.each([
  ['paid', { success: true, resultCode: 'Authorised' }, 'paid'],
  ['pending', { success: true, resultCode: 'Received' }, 'pending'],
  ['a question of the bank', { success: true, resultCode: 'ChallengeShopper', action: {} }, 'action'],
  ['no answer, perhaps paid', { success: false, reason: 'late' }, 'silent'],
  ['a server error, perhaps paid', { success: false, reason: 'failed' }, 'silent'],
  ['a known reason', { success: true, resultCode: 'Refused', refusalReasonCode: '24' }, 'web.refusal_reason_code_24'],
  ['an unknown reason', { success: true, resultCode: 'Refused', refusalReasonCode: '99' }, 'web.refusal_reason_code_0'],
  ['a wrong security code', { success: true, status: 422, errorCode: '14_029' }, 'web.refusal_cvv_error_code_msg'],
  ['a refusal of the shop', { success: false, reason: 'refused', message: 'Geändert.' }, 'Geändert.'],
])('reads an answer of the provider: %s', (_, reply, expected) => {
  const answer = readAnswer(reply);
  expect(answer.kind === 'refused' ? answer.text : answer.kind).toBe(expected);
});

it.each([
  ['no answer repeats the first one', { success: false, reason: 'late' }, 1],
  ['a clear refusal is a new one', { success: true, resultCode: 'Refused' }, 2],
])('never charges twice: another attempt after %s', async (_, reply, attempts) => {
  // A set ignores repeated keys, so its size tells how many different payments the provider would
  // see: 1 if the second `pay` reuses the key, 2 if it takes a new one.
  const keys = new Set<string>();
  const makePayment = async ({ uniqueKey }: { uniqueKey: string }) => (keys.add(uniqueKey), reply);
  const getOemSettings = async () => ({ success: true });
  const bill = { orderNumber: '1', amount: 1, currency: 'EUR', countryCode: 'DE', returnTo: '' };
  const card = new CardAttempts({ makePayment, getOemSettings } as unknown as PaymentDesk, bill, 'de', '');
  await card.pay({});
  await card.pay({});
  expect(keys.size).toBe(attempts);
});

it('counts orders that are paid together as settled only when all of them are', async () => {
  // Order 1 gets a `paidAmount` of 0 and order 2 one of 1. The expected results count 0 as
  // settled, so "1" alone passes, but "1,2" fails because of order 2.
  const data = [1, 2].map((number) => ({ OrderNumber: String(number), paidAmount: number - 1, PaymentMethod: '' }));
  const shop = { myOrders: async () => ({ success: true, data }) } as unknown as PaymentDesk;
  expect([await isSettled(shop, '1', false), await isSettled(shop, '1,2', false)]).toEqual([true, false]);
});

// A class can't be called without `new`, and an async arrow function can't be called with it, so
// `startCheckout` has to tell the two apart.
it.each([
  ['a function', async (options: object) => ({ options })],
  [
    'a class, as in older versions',
    class {
      constructor(readonly options: object) {}
    },
  ],
])('starts the payment form from %s', async (_, library) => {
  const options = {} as DropInOptions;
  expect(await startCheckout(library as never, options)).toMatchObject({ options });
});

describe('ways to pay', () => {
  const all = 'Adyen,PayPal,Invoice,Prepayment,In-Shop';

  // With "Adyen" listed, "PayPal" drops out because the drop-in contains it; without "Adyen" it
  // stays. The space in "Stripe, PayPal" checks that names are trimmed.
  it.each([
    ['sent, on account', all, false, true, 'Adyen Invoice Prepayment'],
    ['sent, nothing owed', all, false, false, 'Adyen Prepayment'],
    ['collected', all, true, true, 'Adyen In-Shop'],
    ['PayPal without the drop-in', 'Stripe, PayPal', false, false, 'Stripe PayPal'],
  ])('a new order: %s', (_, settings, isPickup, owes, expected) =>
    expect(optionsForOrder(settings, { isPickup, mayOwe: owes }).join(' ')).toBe(expected),
  );

  // "PayPal" is listed twice here and keeps its first place. "Stripe" and "Prepayment" are left
  // out on this page, and "In-Shop" because the order isn't for pickup.
  it('are fewer on the payment page, in the order of the shop', () =>
    expect(optionsForOrder(`PayPal,Stripe,${all}`, { isPickup: false, mayOwe: true, isOnPaymentPage: true })).toEqual([
      'PayPal',
      'Adyen',
      'Invoice',
    ]));

  // Only "repayment" orders get a third option: "In-Shop" for pickup, otherwise "Invoice" unless
  // its button is hidden.
  it.each([
    ['later', all, 'repayment', 'No', false, 'Adyen PayPal Invoice'],
    ['an invoice that is already open', all, 'repayment', 'No', true, 'Adyen PayPal'],
    ['collected', all, 'repayment', 'Yes', false, 'Adyen PayPal In-Shop'],
    ['payable at once', all, 'instant', 'No', false, 'Adyen PayPal'],
  ] as const)('an earlier order: %s', (_, settings, paymentType, isPickup, isHideInvoiceBtn, expected) =>
    expect(optionsForOutstanding(settings, { paymentType, isPickup, isHideInvoiceBtn }).join(' ')).toBe(expected),
  );

  it.each([
    ['within the credit', {}, true],
    ['beyond the credit', { amount: 100.01 }, false],
    ['a guest', { userType: 'Guest' }, false],
    ['without an answer of the shop', { availableCreditLimit: undefined }, false],
    ['a first order to somebody else', { userOrderLength: 0, hasSameAddresses: false }, false],
    ['a later order to somebody else', { hasSameAddresses: false }, true],
  ])('by invoice: %s', (_, more, expected) => {
    // The amount equals the limit, so the first case also proves that 100 of 100 is allowed. Each
    // case overrides single fields, even with `undefined`.
    const customer = { userType: 'Normal', userOrderLength: 2, availableCreditLimit: 100, amount: 100 };
    expect(mayOwe({ ...customer, hasSameAddresses: true, ...more })).toBe(expected);
  });
});

// The pair gives the shortest and longest length: "1234" is too short for 5 to 8, and "5067A"
// fails because letters aren't allowed. An empty code passes where the range is 0 to 0.
it.each([
  ['SW1A 1AA', [5, 8], true, true],
  ['EC1A1BB', [5, 8], true, true],
  ['1234', [5, 8], true, false],
  ['5067A', [5, 5], false, false],
  ['118 46', [5, 6], false, true],
  ['50674', [5, 5], false, true],
  ['', [0, 0], false, true],
])('checks the postal code "%s" with %s characters', (text, postal, hasLetters, expected) =>
  expect(isPostalCode(text, { code: '', name: '', dialCode: '', postal: postal as [number, number], hasLetters })).toBe(
    expected,
  ),
);

it("collects what the bank's page and the local storage say about a payment", () => {
  // `readReturn` reads the storage when it is called, so the stub has to come first. It has no
  // "MD", so that value must come from the address.
  vi.stubGlobal('localStorage', { getItem: (key: string) => (key === 'paymentData' ? 'DATA' : null) });
  const back = readReturn('#/app/warenkorb?PaRes=RESULT&MD=CODE&paym=visa');
  // Restored before the comparison, so that a failure doesn't leave the stub behind.
  vi.unstubAllGlobals();
  expect(back).toEqual({ pares: 'RESULT', md: 'CODE', payload: 'DATA', paymentMethod: 'visa' });
});
