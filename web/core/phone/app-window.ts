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

/** The page that phones' apps open in a window of its own, to have an account deleted. */
export const deletingInApp = `app/${getStaticPagesUrls().DELETE_PROFILE.split('/').at(-1)}`;

/** Tells the app around that page how it ended, so that its window closes. Nothing on other pages, and in a browser. */
export function appWindow(): ((outcome: 'success' | 'fail' | 'cancel') => void) | undefined {
  const app = window.webkit?.messageHandlers?.close_window ?? window.close_webViewWindow;
  const isAlone = location.hash.split('?')[0]!.endsWith(`/${deletingInApp}`);
  return app && isAlone ? (outcome) => app.postMessage(`close_user_delete_window_${outcome}`) : undefined;
}
