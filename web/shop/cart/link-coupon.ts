const key = 'couponcode';

/** The coupon that a link has brought. It waits for the order with which it is used, unless it is refused or taken back. */
export const linkCoupon = {
  get: (): string | null => localStorage.getItem(key),
  keep: (code: string): void => localStorage.setItem(key, code),
  forget: (): void => localStorage.removeItem(key),
};
