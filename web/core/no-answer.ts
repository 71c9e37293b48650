/** Text key for a request without an answer. Blames the connection only if it is known to be down. */
export const noAnswer = (): string =>
  globalThis.navigator?.onLine === false ? 'web.network_status_message' : 'web.shop_silent';
