import { keepValue, keptValue } from '#web/core/kept-values';

const key = 'couponcode';

/** The coupon from a link. It is kept until it is used with an order, refused or removed. */
export const linkCoupon = {
  get: (): string | null => keptValue(key),
  keep: (code: string): void => keepValue(key, code),
  /** Called for codes that are used, refused or removed. Others leave the link's coupon as it is. */
  forget(codes: readonly string[]): void {
    const own = linkCoupon.get()?.replace(/\s/g, '').split(',');
    if (own?.some((code) => codes.includes(code))) keepValue(key, null);
  },
};
