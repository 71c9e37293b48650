import { localizedUrl } from '#web/core/edition/globals';

const key = 'reloaded-for';

/**
 * Reloads the program at a route for which a part of the program failed to load, which helps after an update. If the
 * part is really missing, the second call for the same route returns false instead of reloading forever.
 */
export function reloadOnce(route: string): boolean {
  if (sessionStorage.getItem(key) === route) return false;
  sessionStorage.setItem(key, route);
  location.hash = localizedUrl(route);
  location.reload();
  return true;
}
