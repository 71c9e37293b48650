const key = 'couponcode';

/** The coupon from a link. It is kept until it is used with an order, refused or removed. */
export const linkCoupon = {
  get: (): string | null => localStorage.getItem(key),
  keep: (code: string): void => localStorage.setItem(key, code),
  forget: (): void => localStorage.removeItem(key),
};
