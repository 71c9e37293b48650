import { localizedUrl } from '#web/core/edition/globals';

const key = 'reloaded-for';

/**
 * Loads the page anew at a route, for which a part of the program didn't arrive. After an update that helps; a part that
 * is really missing must not reload for ever, so the second time for the same route this does nothing and answers false.
 */
export function reloadOnce(route: string): boolean {
  if (sessionStorage.getItem(key) === route) return false;
  sessionStorage.setItem(key, route);
  location.hash = localizedUrl(route);
  location.reload();
  return true;
}
