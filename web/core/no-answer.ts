/** What is said where no answer came: the line is blamed only when it is known to be down. */
export const noAnswer = (): string =>
  globalThis.navigator?.onLine === false ? 'web.network_status_message' : 'web.shop_silent';
