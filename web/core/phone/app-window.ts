import { getStaticPagesUrls } from '../edition/globals';

interface AppWindow {
  postMessage(message: string): void;
}

declare global {
  interface Window {
    /** On iPhones and iPads. */
    webkit?: { messageHandlers?: { close_window?: AppWindow } };
    /** On Android. */
    close_webViewWindow?: AppWindow;
  }
}

/** Path of the page that phone apps open in a separate window to delete an account. */
export const deletingInApp = `app/${getStaticPagesUrls().DELETE_PROFILE.split('/').at(-1)}`;

/**
 * Returns a function that tells the phone app how deleting the account ended, so that the app closes the window.
 * Undefined on other pages and in a browser.
 */
export function appWindow(): ((outcome: 'success' | 'fail' | 'cancel') => void) | undefined {
  const app = window.webkit?.messageHandlers?.close_window ?? window.close_webViewWindow;
  const isAlone = location.hash.split('?')[0]!.endsWith(`/${deletingInApp}`);
  return app && isAlone ? (outcome) => app.postMessage(`close_user_delete_window_${outcome}`) : undefined;
}
