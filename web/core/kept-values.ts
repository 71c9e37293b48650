import type { StoredSession } from '#host/bridge-contract';

/** Storage key for the time of the customer's last activity. */
export const activityKey = 'ng2Idle.lastactivity.doneat';

/** Values that last until the user signs out. */
const ofUser = ['openProjects', 'orderNo', 'paymentType'] as const;

/** Choices for the order under way, which outlive the bank's page. They last until the order is placed. */
const ofOrder = ['pickupAddress', 'shippingType', 'acceptedCoupon'] as const;

/** Values that last on this computer, whoever uses it: what came with links, and what nobody is asked or told again. */
const ofComputer = [
  'couponcode',
  'fromReferal',
  'referalType',
  'header-widget-closed',
  'knowsAssistant',
  'toldSale',
] as const;

/**
 * Storage keys of all values that outlive the end of the program, besides the session. Everything else in local storage
 * is lost, because the page has another address at each start.
 */
export type KeptKey = (typeof ofUser | typeof ofOrder | typeof ofComputer)[number];

export const keptValue = (key: KeptKey): string | null => localStorage.getItem(key);

/** Stores a value for this run and the next ones. Null removes it. */
export function keepValue(key: KeptKey, value: string | null): void {
  if (value === localStorage.getItem(key)) return;
  if (value === null) localStorage.removeItem(key);
  else localStorage.setItem(key, value);
  tellHost();
}

/** Called after an order, and when another customer comes. */
export function forgetOrderChoices(): void {
  for (const key of ofOrder) keepValue(key, null);
}

let hostIsTold = Promise.resolve();

/**
 * Makes the host store the session and the kept values for the next start. Calls run one after the other, so that the
 * last one counts.
 */
export function tellHost(): void {
  const { desktopBridge } = window;
  if (!desktopBridge) return;
  const userInfo = localStorage.getItem('userInfo');
  const kept = [...(userInfo ? [...ofUser, ...ofOrder] : []), ...ofComputer].flatMap((key) => {
    const value = localStorage.getItem(key);
    return value === null ? [] : [[key, value] as const];
  });
  const session: StoredSession = {
    userInfo,
    lastActivity: localStorage.getItem(activityKey),
    ...Object.fromEntries(kept),
  };
  hostIsTold = hostIsTold
    .then(() =>
      userInfo || kept.length ? desktopBridge.saveUserInfo(JSON.stringify(session)) : desktopBridge.clearUserInfo(),
    )
    .catch((error: unknown) => console.warn('The session could not be kept for the next start.', error));
}
