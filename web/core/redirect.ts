import { localizedUrl } from './edition/globals';

/**
 * Loads the whole page anew at a route, in the current language, or opens that route in a window of its own. For moves
 * that must leave nothing of this page behind; all others go through the router.
 */
export function redirectToWebBasedOnLang(route: string, inNewWindow = false): void {
  const target = localizedUrl(`/${route}`);
  const { desktopBridge } = window;
  if (desktopBridge) return inNewWindow ? desktopBridge.openNewWindow(target) : desktopBridge.reloadWindow(target);
  if (inNewWindow) return void open(`#${target}`, '_blank', 'noopener');
  location.hash = target;
  location.reload();
}
