import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { afterEach, expect, it } from 'vitest';
import { UserSessionService } from '#web/api/session/user-session-service';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { DeliveryStore } from '../delivery-store';
import { CouponField } from './coupon-field';

// Stored codes would otherwise reach the next case.
afterEach(() => localStorage.clear());

// After the name come the stored codes, the codes the shop refuses, the codes expected to be asked
// in order, and the link's code left in storage.
it.each([
  ['a code that was accepted before is used', { acceptedCoupon: 'TYPED', couponcode: 'LINK' }, [], ['TYPED'], 'LINK'],
  ['the code of a link is used', { acceptedCoupon: 'OWN', couponcode: 'LINK' }, [], ['LINK'], 'LINK'],
  ['the code of a link is refused, which is forgotten', { couponcode: 'LINK' }, ['LINK'], ['LINK', 'OWN'], null],
  [
    'an accepted code is refused, which leaves that of a link',
    { acceptedCoupon: 'TYPED', couponcode: 'LINK' },
    ['TYPED'],
    ['TYPED', 'LINK'],
    'LINK',
  ],
])('applies the coupon of the account last: %s', async (_, kept, refused, expected, link) => {
  // The codes must be stored before the field is created, because its effect reads them.
  for (const [key, code] of Object.entries(kept)) localStorage.setItem(key, code);
  const asked: string[] = [];
  const checkout = {
    coupon: signal(null),
    couponTexts: signal(['']),
    couponProblem: signal(''),
    outdatedCodes: signal([]),
    removedCodes: signal(''),
    isCheckingCoupon: signal(false),
    checkKnownCoupon: async ([code]: string[]) => (asked.push(code!), refused.includes(code!) ? 'refused' : 'taken'),
  };
  // The customer is no guest, so a refused link code is forgotten. The null of the third case
  // depends on that.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: CheckoutStore, useValue: checkout },
      { provide: CartStore, useValue: { settings: () => ({ takesCoupons: true }) } },
      { provide: DeliveryStore, useValue: { profile: () => ({ migrated: 'Yes', applyCoupon: 'OWN' }) } },
      { provide: UserSessionService, useValue: { isGuest: () => false } },
    ],
  });
  const field = TestBed.createComponent(CouponField);
  await field.whenStable();
  // Removing a coupon renews the list, but leaves the field to the customer.
  checkout.outdatedCodes.set([]);
  // The new array joins to the same empty text, so the effect must not run again and add codes to
  // the list.
  await field.whenStable();
  expect([asked, localStorage.getItem('couponcode')]).toEqual([expected, link]);
});
