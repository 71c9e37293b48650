/*
 * Checks the cart's calculations from a single line up to the total with its taxes. Lines come
 * from `lineOf`, which supplies a complete default book, so a row names just the fields that
 * matter to it. They then go straight into the model's functions, and the results are compared
 * with fixed amounts. Expected sums therefore rest on the defaults in `testing.ts`: changing a
 * price, page count or tax rate there shifts results throughout these tests.
 */
import { describe, expect, it } from 'vitest';
import type { CouponDiscount } from '#web/api/records/cart';
import type { ZoneCountry } from '#web/api/records/price';
import { deliveryWindow, latestWindow } from '#web/shop/catalogue/delivery/delivery-window';
import { isUndecided } from './cart-line';
import { codesIn, couponLine } from './coupon';
import { linePrice, piecePrice } from './line-price';
import { lineProblem } from './line-problem';
import { commonCountries, mustBeSentApart } from './shipping';
import { lineOf, paperRow } from './testing';
import { cartTotals } from './totals';

/**
 * Rows of a single paper, graded by number of copies. Ten copies pay 10 × (29.90 + 2.00) = 319,
 * whereas the regular price uses the row for one copy: 10 × (29.90 + 3.00) = 329.
 */
const steps = [paperRow(1, '3.00'), paperRow(10, '2.00'), paperRow(50, '1.00')];
/**
 * Stands in for the default 29.90 during a promotion, while `promoInfo` holds the regular prices.
 * Two copies then cost 39.80 instead of 59.80.
 */
const cheaper = { quantity: 1, price: '19.90', pricePerPage: '0.60', isDefault: 'Yes' } as const;

describe('a line of the cart', () => {
  it.each([
    ['extra pages', lineOf({ pageCount: 30 }), 33.5, 33.5],
    ['no extra page for the front of a calendar', lineOf({ pageCount: 25 }, {}, [], 'WALLCALENDAR'), 29.9, 29.9],
    ['no extra page for the inside of a soft cover', lineOf({}, {}, [], 'SOFTBOOK-'), 29.9, 29.9],
    ['cheaper paper from ten copies on', lineOf({ quantity: 10, paperCode: 'SILK' }, { paper: steps }), 319, 329],
    [
      'an envelope for each copy',
      lineOf({ quantity: 3 }, { envelope: [{ envelopesCode: 'A', envelopePriceString: '0.35' }] }),
      90.75,
      90.75,
    ],
    [
      'the price of a promotion',
      lineOf(
        { quantity: 2 },
        {
          defaultProductQuantities: [cheaper],
          promoInfo: { ...lineOf().prices, promoId: 'X', featureShortText: '' },
        },
      ),
      39.8,
      59.8,
    ],
    [
      'prints, by their number',
      lineOf(
        { totalPrints: 64, paperCode: 'SILK' },
        { paper: [paperRow(1, '0', '0.19'), paperRow(50, '0', '0.15')] },
        [],
        'PRINT',
      ),
      9.6,
      9.6,
    ],
    [
      'as much as the next larger pack, if a pack is not full',
      lineOf(
        { totalPrints: 33, paperCode: 'SILK' },
        { paper: [paperRow(20, '3.95'), paperRow(40, '6.95'), paperRow(60, '9.45')] },
        [],
        'PRINT',
      ),
      6.95,
      6.95,
    ],
    [
      'the first case, whichever is chosen',
      lineOf({ caseCode: 'B' }, { cases: [{ caseCode: 'A', casePrice: '9.00' }] }),
      38.9,
      38.9,
    ],
  ])('costs: %s', (_, line, toPay, regular) => {
    // A partial match, because `linePrice` also returns `extraPages` and `envelope`.
    expect(linePrice(line)).toMatchObject({ toPay, regular });
    // Coupons are checked against the parts of the price, so these have to add up to it.
    const { quantity, envelopesPrice, ...parts } = couponLine(line, { shipping: 0, handling: 0 });
    const { projectPrice, projectAdditionalPagePrice, paperPrice, coverPrice, casePrice } = parts;
    // The envelope is left out here because its price is per copy, while the other parts cover the
    // whole line. For three copies with envelopes, `projectPrice` is 90.75 − 3 × 0.35 = 89.70.
    const bare = projectPrice + projectAdditionalPagePrice + paperPrice + coverPrice + casePrice;
    expect(bare + envelopesPrice * quantity).toBeCloseTo(toPay, 6);
  });

  it('has a price per copy, except for sets and prints', () => {
    // Holds because this line has no quantity steps. `piecePrice` divides the whole line's price,
    // so a quantity discount would make a copy cheaper than a single order.
    expect(piecePrice(lineOf({ quantity: 2 }))).toBe(linePrice(lineOf({ quantity: 1 })).toPay);
    expect(piecePrice(lineOf({ quantity: 2 }, { isPackage: 'Yes' }))).toBeUndefined();
    expect(piecePrice(lineOf({ quantity: 2 }, { paper: steps }, [], 'PRINT'))).toBeUndefined();
  });

  it('has no price until its paper is chosen, unless there is only one', () => {
    // A second paper code is what leaves the choice open. The three rows of `steps` share one
    // code, so `optionGroups` merges them into one choice and takes it without asking.
    const other = paperRow(1, '0', '0', 'MATT');
    expect(isUndecided(lineOf({}, { paper: [...steps, other] }))).toBe(true);
    expect(isUndecided(lineOf({}, { paper: steps }))).toBe(false);
  });
});

describe('delivery', () => {
  // Months count from zero, so this is 4 June 2026. Three and two working days later, skipping the
  // weekend, is Thursday the 11th.
  const thursday = new Date(2026, 5, 4, 12);
  it.each([
    ['after working days', '', 3, 2, '2026-6-11', true],
    ['ordered before the deadline, printed after it', '2026-06-12', 15, 2, '2026-6-16', true],
    ['ordered on the last day', '2026-06-04', 3, 2, '2026-6-8', true],
    ['ordered after the deadline', '2026-06-01', 3, 2, '2026-6-11', false],
    ['never on a Sunday', '2026-06-13', 15, 1, '2026-6-15', true],
  ])('arrives: %s', (_, xmas_order_deadline, productionTimeDays, deliveryDays, day, isInTime) => {
    const window = deliveryWindow({ productionTimeDays, deliveryDays, xmas_order_deadline }, thursday);
    const { from } = window;
    // Uses local date parts, like the start date above, so the result doesn't shift with the time
    // zone. Nothing is padded, hence `2026-6-11` in the table.
    expect(`${from.getFullYear()}-${from.getMonth() + 1}-${from.getDate()}`).toBe(day);
    expect(window.isInTime).toBe(isInTime);
  });

  it('adds as many days as the shop allows', () => {
    const times = { productionTimeDays: 3, deliveryDays: 2, xmas_order_deadline: '' };
    // The slower product decides: its five working days lead to the 11th, although the other one
    // needs a day less.
    const { from, to } = latestWindow([times, { ...times, deliveryDays: 1 }], thursday, 2)!;
    expect([from.getDate(), to.getDate()]).toEqual([11, 14]);
  });

  it('offers the countries and delivery types that all products share', () => {
    const to = (code: string, shippingType: string) => ({ code, shippingType }) as ZoneCountry;
    // Italy is listed, but there is no postage for it.
    const zones = ['DE', 'AT', 'CH'].map((countryCode) => ({ countryCode }));
    const lines = [
      lineOf(
        {},
        { zoneCountries: [to('DE', 'MAIL,MAIL-EXPRESS'), to('AT', ''), to('CH', 'MAIL'), to('IT', 'MAIL')] },
        zones,
      ),
      lineOf({}, { zoneCountries: [to('AT', 'MAIL'), to('DE', 'MAIL'), to('IT', 'MAIL')] }, zones),
    ];
    // Switzerland drops out because the second line doesn't list it. Austria stays although no
    // shipping type is left, since a country is judged by its code alone. The order is that of the
    // first line.
    expect(commonCountries(lines)).toMatchObject([
      { code: 'DE', shippingTypes: ['MAIL'] },
      { code: 'AT', shippingTypes: [] },
    ]);
    const abroad = lineOf({}, { zoneCountries: [to('CH', 'MAIL')] }, zones);
    // A single line never counts as apart. With `abroad` added, each line can still be sent
    // somewhere, but Switzerland is missing from the second line and is all that `abroad` has.
    expect([lines, [abroad], [...lines, abroad]].map(mustBeSentApart)).toEqual([false, false, true]);
  });
});

describe('the total', () => {
  const germany = { country: 'DE', shippingType: 'MAIL', pickupPercent: 0 };
  const discount = (more: Partial<CouponDiscount>): CouponDiscount => ({
    productCode: 'PB',
    couponDiscount: 0,
    pageDiscount: 0,
    shippingDiscount: 0,
    handlingDiscount: 0,
    ...more,
  });
  const small = [{ firstPrice: '3.90', additionalPrice: '0.50' }];

  // In the first row, the dearer book leads the group with 4.90 + 1.00, and the three others add 3
  // × 0.50, which makes 7.40. Another shipping group starts a parcel with its own first piece:
  // 4.90 + 3.90 = 8.80.
  it.each([
    [
      'one parcel with one first piece',
      [lineOf({ quantity: 2 }), lineOf({ productCode: 'X', quantity: 3 }, {}, small)],
      7.4,
    ],
    ['the same product in two lines', [lineOf(), lineOf()], 5.9],
    ['a set, which is one piece', [lineOf({ quantity: 50 }, { isPackage: 'Yes' })], 4.9],
    ['an extra piece without a price', [lineOf({ quantity: 3 }, {}, [{ additionalPrice: undefined }])], 6.9],
    ['two parcels', [lineOf(), lineOf({ productCode: 'X' }, { shippingGroup: 'ROLL' }, small)], 8.8],
  ])('has the postage for %s', (_, lines, shipping) => expect(cartTotals(lines, germany).shipping).toBe(shipping));

  // Starts from 29.90 + 4.90 = 34.80. Half the postage is 2.45, which a coupon for products leaves
  // in place.
  it.each([
    ['without a discount', 0, {}, 34.8],
    ['collected, with half the postage refunded', 50, {}, 32.35],
    ['collected, with a coupon for products', 50, { couponDiscount: 5 }, 27.35],
    ['a coupon for postage replaces the refund', 50, { shippingDiscount: 4.9 }, 29.9],
    ['only free pages count', 0, { pageDiscount: 3, shippingDiscount: 4.9 }, 31.8],
    ['never below nothing', 0, { couponDiscount: 99 }, 0],
  ])('adds up: %s', (_, pickupPercent, coupon, toPay) =>
    expect(cartTotals([lineOf()], { ...germany, pickupPercent }, { discounts: [discount(coupon)] }).toPay).toBe(toPay),
  );

  it('takes a coupon off the list price, only for the products it is meant for', () => {
    const promoted = {
      defaultProductQuantities: [cheaper],
      promoInfo: { ...lineOf().prices, promoId: 'X', featureShortText: '' },
    };
    // Discounts belong to lines by position. Only the first line is reduced, so it alone returns
    // to 29.90 and loses 10.00 of promotion. With 5.90 postage, that gives 39.80 + 10 + 5.90 − 5 =
    // 50.70.
    const coupon = { isOnListPrices: true, discounts: [discount({ couponDiscount: 5 }), discount({})] };
    const totals = cartTotals([lineOf({}, promoted), lineOf({ productCode: 'X' }, promoted)], germany, coupon);
    expect(totals).toMatchObject({ products: 39.8, lostPromotion: 10, toPay: 50.7 });
  });

  // A replacement needs both `productionChanged` and `conversionProduct`; otherwise an inactive
  // product is simply unavailable. Availability is checked before the price.
  it.each([
    ['no price', { defaultProductQuantities: [{ ...cheaper, price: '0', pricePerPage: '0' }] }, {}, 'no_price'],
    ['replaced', {}, { productStatus: 'Notavailable', productionChanged: 'true', conversionProduct: 'Y' }, 'replaced'],
    ['discontinued', {}, { productStatus: 'Inactive' }, 'unavailable'],
    ['fine', {}, {}, ''],
  ] as const)("says why a line can't be ordered: %s", (_, prices, item, problem) =>
    expect(lineProblem(lineOf(item, prices))).toBe(problem && `web.my_cart_${problem}`),
  );

  it('contains the tax of each rate, with the postage at the lowest rate', () => {
    const dear = { defaultProductQuantities: [{ ...cheaper, price: '119.00' }] };
    // Each book contains 1.956 of tax. Rounded one by one, the sum would be a cent too high.
    const books = [lineOf({}, {}, [{ productVat: '7' }]), lineOf({}, {}, [{ productVat: '7' }])];
    // Rates are in ascending order. All three lines have the same product code, so postage is 4.90
    // + 2 × 1.00 = 6.90, containing 0.45 at 7 percent.
    expect(cartTotals([lineOf({}, dear), ...books], germany).taxes).toEqual([
      { kind: 'product', rate: 7, amount: 3.91 },
      { kind: 'product', rate: 19, amount: 19 },
      { kind: 'shipping', rate: 7, amount: 0.45 },
    ]);
  });

  it('taxes packing at the rate of the most expensive line', () => {
    // Without a handling group, the fee of 5.00 would not be charged. Added to 114.00 it makes
    // 119.00, which contains exactly 19.00 of tax.
    const glass = { handlingGroup: 'GLASS', defaultProductQuantities: [{ ...cheaper, price: '114.00' }] };
    const picture = lineOf({ productCode: 'X' }, glass, [{ handlingFee: '5.00', firstPrice: '0' }]);
    const [, products] = cartTotals([lineOf({}, {}, [{ productVat: '7' }]), picture], germany).taxes;
    expect(products).toEqual({ kind: 'product', rate: 19, amount: 19 });
  });
});

// Empty parts vanish, and of codes that differ only in case the first spelling stays.
it('reads several coupon codes', () => expect(codesIn(['A1, B2,,C 3', 'a1', ''])).toEqual(['A1', 'B2', 'C3']));
