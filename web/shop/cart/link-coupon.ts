import { keepValue, keptValue } from '#web/core/kept-values';

const key = 'couponcode';

/** The coupon from a link. It is kept until it is used with an order, refused or removed. */
export const linkCoupon = {
  get: (): string | null => keptValue(key),
  keep: (code: string): void => keepValue(key, code),
  forget: (): void => keepValue(key, null),
};
