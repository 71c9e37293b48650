/*
 * Runs the real cart, checkout and delivery stores against a shop made of plain functions, so that
 * sums, orders and coupons are checked across all three. Each spec opens a cart through one
 * helper, which loads the given lines and lets the spec replace single answers of the shop. The
 * specs then change lines or check coupons, place an order, and look at what the stores show or
 * what the shop was sent. The steps within a spec build on each other, because quantities, coupons
 * and order numbers stay in the stores.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { AddressBook } from '#web/account/addresses/address-book';
import { DataService } from '#web/api/data-service';
import type { CouponDiscount, PickupLocation } from '#web/api/records/cart';
import { Counts } from '#web/api/session/counts';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Toasts } from '#web/core/toasts';
import { Payments } from '#web/shop/payment/payments';
import { CartStore } from './cart-store';
import { CheckoutStore } from './checkout-store';
import { DeliveryStore } from './delivery-store';
import type { CartLine } from './model/cart-line';
import { lineOf } from './model/testing';
import { OlderProjects } from './older-projects';

// Loading a cart writes `guestCartData`, which would otherwise still be there for the next spec.
afterEach(() => localStorage.clear());

/** Creates a cart with the given lines. The shop accepts every change and order, unless `answers` says otherwise. */
async function openCart(lines: readonly CartLine[], answers: object = {}) {
  const shop = {
    // Returns the original items on every call, whatever has been changed since. After an accepted
    // change of quantity, the shop's cart therefore differs from the one shown.
    loadCart: async () => ({ success: true, data: { cartData: { items: lines.map(({ item }) => item) } } }),
    // An empty list still counts as an answer. The lines then have no `product`, but loading
    // succeeds.
    getProductInformation: async () => ({ success: true, data: [] }),
    // `load` reads the prices by position and then by product code, so there has to be one entry
    // for each line, in the order of the lines.
    productInfoMulti: async () => ({
      success: true,
      data: { productInfo: lines.map(({ item, prices }) => ({ [item.productCode]: prices })) },
    }),
    getProjectXml: async () => ({ success: true, text: '' }),
    getOrderSubmit: async () => ({ success: true, data: { order: '4711' } }),
    ...answers,
  };
  const none = () => undefined;
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      CartStore,
      CheckoutStore,
      DeliveryStore,
      { provide: DataService, useValue: shop },
      { provide: Counts, useValue: { cartHas: none } },
      { provide: Toasts, useValue: { error: none } },
      { provide: AddressBook, useValue: { addresses: () => [] } },
      { provide: ProfileStore, useValue: {} },
      { provide: Payments, useValue: { note: none } },
      { provide: UserSessionService, useValue: { user: none } },
    ],
  });
  const cart = TestBed.inject(CartStore);
  await cart.load();
  // All three come from the same injector, so checkout and delivery work on the cart that was just
  // loaded.
  return { cart, delivery: TestBed.inject(DeliveryStore), checkout: TestBed.inject(CheckoutStore) };
}

it('calculates in the order of the shop, lists the newest line first, and orders only what it shows', async () => {
  const asked: number[] = [];
  const { cart, checkout } = await openCart(
    [
      lineOf({ id: 1, productCode: 'A' }, {}, [{ additionalPrice: '3.00' }]),
      lineOf({ id: 2, productCode: 'B' }, {}, [{ additionalPrice: '2.00' }]),
    ],
    {
      updateCartItems: async ({ Quantity }: { Quantity: number }) => (asked.push(Quantity), { success: true }),
      // Changes the quantity while the coupon is being checked, so the answer belongs to a
      // quantity that is no longer shown. `line` is declared further down, so this must not run
      // before that declaration.
      async checkCouponValidity() {
        await cart.step(line!, 1);
        return { success: true, message: '', data: { cartData: { items: [] } } };
      },
    },
  );
  // Both products cost 4.90 for the first piece. The first line in the shop's order is charged that price, so the
  // second adds its price for further pieces.
  expect(checkout.totals().shipping).toBe(6.9);
  expect(cart.newestFirst().map(({ item }) => item.id)).toEqual([2, 1]);
  await checkout.placeOrder();
  expect(checkout.orderNumber()).toBe('4711');
  // The second and third step come while the shop is still answering the first.
  const [line] = cart.lines();
  // All three calls add to the waiting steps before the first one continues. That one sends 1 + 3
  // = 4, and the others find no steps left.
  await Promise.all([cart.step(line!, 1), cart.step(line!, 1), cart.step(line!, 1)]);
  expect(Number(cart.lines()[0]!.item.quantity)).toBe(4);
  expect(asked.at(-1)).toBe(4);
  // The order was placed for one copy, so four copies must not be paid with it.
  expect(checkout.orderNumber()).toBe('');
  // A coupon that was checked for another quantity isn't applied.
  expect(await checkout.checkCoupon(['A1'])).toBeUndefined();
  // The shop's cart still has one copy, as after a change in another window. Nothing is ordered that the customer
  // hasn't seen.
  expect(await checkout.placeOrder()).toBe('changed');
});

it.each([
  ['orders it as it is now', true, 2, '4711'],
  ['orders nothing if the customer wants to look at it', false, 1, ''],
])('asks about a project that a friend keeps saving, and %s', async (_, isAgreed, questions, order) => {
  // Loading reads '1'. The check before the order reads '2' and asks. After a yes it reads '3' and
  // asks again, and then '3' once more, which is no longer new. That makes two questions, or one
  // if the first answer is no.
  const versions = ['1', '2', '3'];
  const { cart, checkout } = await openCart([lineOf({ productCode: 'BOOK', albumCode: 'norway' })], {
    getProjectXml: async () => ({ success: true, text: versions.length > 1 ? versions.shift() : versions[0] }),
  });
  // Replaces the question on the store itself, which `isAsShown` calls, so no dialog has to be
  // loaded or answered.
  const ask = vi.spyOn(cart, 'confirmProjects').mockResolvedValue(isAgreed);
  await checkout.placeOrder();
  expect([ask.mock.calls.length, checkout.placedNumber()]).toEqual([questions, order]);
});

it.each([
  ["the customer's own project", 'Yes', 1],
  ['only the line if the project belongs to a friend', 'No', 0],
])('gives a paper that is chosen in the cart to %s', async (_, isOwner, saves) => {
  const { cart } = await openCart([lineOf({ productCode: 'BOOK', albumCode: 'norway' })], {
    updateProductItems: async () => ({ success: true }),
    getMyProjectList: async () => ({ success: true, data: [{ albumCode: 'norway', isOwner }] }),
  });
  const store = vi.spyOn(TestBed.inject(OlderProjects), 'store').mockResolvedValue('stored');
  await cart.choose(cart.lines()[0]!, 'paper', 'LAYFLAT');
  // `choose` ends when the line has changed. The project is stored after that, so without this
  // wait the calls would be counted too early.
  await cart.optionsStored;
  expect(store.mock.calls.map(([{ paperCode }]) => paperCode)).toEqual(Array(saves).fill('LAYFLAT'));
});

/**
 * Two copies of a book with extra pages at a promotion price, a set of cards with envelopes, and a picture that is
 * shipped in a crate.
 */
const goods = [
  lineOf(
    { id: 1, productCode: 'BOOK', quantity: 2, pageCount: 30 },
    {
      defaultProductQuantities: [{ quantity: 1, price: '19.90', pricePerPage: '0.60', isDefault: 'Yes' }],
      promoInfo: { ...lineOf().prices, promoId: 'X', featureShortText: '' },
    },
  ),
  lineOf(
    { id: 2, productCode: 'CARD', quantity: 10, envelopesPrice: 0.1 },
    {
      isPackage: 'Yes',
      defaultProductQuantities: [{ quantity: 10, price: '1.50', pricePerPage: '0', isDefault: 'Yes' }],
      envelope: [{ envelopesCode: 'A', envelopePriceString: '0.35' }],
    },
  ),
  lineOf({ id: 3, productCode: 'GLASS' }, { shippingGroup: 'CRATE', handlingGroup: 'CRATE' }, [
    { firstPrice: '7.95', handlingFee: '4.90' },
  ]),
];

/**
 * The shop states `applyon` once for the whole answer and the discounts for each line, so the two
 * are separated again before answering.
 */
interface Coupon extends Partial<CouponDiscount> {
  readonly applyon?: 'List';
}

it.each<
  [string, pickupPercent: number, Coupon | undefined, toPay: number, offPostage: number, couponAmount: number, number]
>([
  ['sent', 0, undefined, 116.15, 0, 0, 39.8],
  ['collected, with half the postage refunded', 50, undefined, 108.72, 7.43, 0, 39.8],
  ['collected, with a coupon on the book', 50, { couponDiscount: 5 }, 103.72, 7.43, 5, 39.8],
  ['collected, with a coupon that pays postage', 50, { shippingDiscount: 9.9 }, 106.25, 9.9, 0, 39.8],
  ['a coupon on the list price', 0, { couponDiscount: 25, applyon: 'List' }, 111.15, 0, 25, 59.8],
  ['free pages', 0, { pageDiscount: 7.2 }, 108.95, 0, 7.2, 39.8],
  [
    'coupons on product, pages and postage',
    0,
    { couponDiscount: 5, pageDiscount: 7.2, shippingDiscount: 5.9 },
    98.05,
    5.9,
    12.2,
    39.8,
  ],
])('sends the shop every amount: %s', async (_, pickupPercent, coupon, toPay, offPostage, couponAmount, bookPrice) => {
  const { applyon, ...onBook } = coupon ?? {};
  const sent: unknown[] = [];
  const { checkout, delivery } = await openCart(goods, {
    getOrderSubmit: async (order: unknown) => (sent.push(order), { success: true, data: { order: '4711' } }),
    checkCouponValidity: async () => ({
      success: true,
      data: { applypromoproduct: 'Yes', applyon, cartData: { items: [onBook, {}, {}] } },
    }),
  });
  if (pickupPercent) delivery.collect({ shippingDiscount: pickupPercent } as PickupLocation);
  if (coupon) await checkout.checkCoupon(['A1']);
  await checkout.placeOrder();
  // Amounts that don't apply are expected as zeros, because `toMatchObject` would ignore a field
  // that is merely left out here.
  const plain = { projectAdditionalPagePrice: 0, envelopesPrice: 0, couponDiscount: 0, pageDiscount: 0 };
  const { couponDiscount = 0, pageDiscount = 0 } = onBook;
  // The array has to match in length, too, so this also proves that exactly one order was sent.
  expect(sent).toMatchObject([
    {
      grosstotal: toPay,
      paidAmount: toPay,
      shippingFee: 14.85,
      shippingDiscount: offPostage,
      handlingFee: 4.9,
      couponAmount,
      cartData: {
        items: [
          { ...plain, projectPrice: bookPrice, projectAdditionalPagePrice: 7.2, couponDiscount, pageDiscount },
          { ...plain, projectPrice: 15, envelopesPrice: 0.45 },
          { ...plain, projectPrice: 29.9 },
        ],
      },
    },
  ]);
});

it('takes only coupons that make the order cheaper, and removes one that has ended, with the reason', async () => {
  // The list price of the two books is 59.80. With 5 off, they would cost 54.80, more than the
  // 39.80 of the promotion.
  let answer: object = {
    data: { applypromoproduct: 'Yes', applyon: 'List', cartData: { items: [{ couponDiscount: 5 }] } },
  };
  const { cart, checkout } = await openCart(goods, {
    // Reads `answer` at each call, so assigning it anew changes the next reply. It is spread last
    // so that it can also turn success into a refusal.
    checkCouponValidity: async () => ({ success: true, ...answer }),
    getOrderSubmit: async () => ({ success: false, reason: 'refused', message: 'Ended' }),
    updateCartItems: async () => ({ success: true }),
  });
  expect(await checkout.checkCoupon(['LIST'])).toBe('useless');
  expect(checkout.coupon()).toBeNull();

  // Without `applyon`, the same 5 come off the promotion price, so this coupon is worth taking.
  answer = { data: { cartData: { items: [{ couponDiscount: 5 }] } } };
  await checkout.checkCoupon(['A1']);
  await cart.setQuantity(cart.lines()[0]!, 3);
  expect([checkout.coupon(), checkout.outdatedCodes()]).toEqual([null, ['A1']]);

  // The shop's cart still says two copies. With three, the order would end as 'changed' before the
  // coupon matters.
  await cart.setQuantity(cart.lines()[0]!, 2);
  answer = { success: false, reason: 'refused', message: 'Ended' };
  expect(await checkout.placeOrder()).toBe('unpaid');
  expect([checkout.coupon(), checkout.removedCodes(), checkout.couponProblem()]).toEqual([null, 'A1', 'Ended']);
});
