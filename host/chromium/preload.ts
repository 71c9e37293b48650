import type { Question } from '../desktop';
import { makeBridge } from '../preload';
import { showMenuOnAlt, showQuestion, type ShownMenu } from './desktop-ui';

declare const pagesOrigin: string;
declare global {
  interface Window {
    askHost?: (operation: string, args: unknown[]) => Promise<unknown>;
    /** Only for the host, which calls it from outside the page. */
    showQuestion?: (question: Question) => Promise<number>;
  }
}

// The browser exposes `askHost` to every page. Deleting it hides it from other websites, which the host wouldn't answer
// anyway.
const ask = window.askHost!;
delete window.askHost;

if (location.origin === pagesOrigin && window === window.top) {
  window.desktopBridge = makeBridge(ask, (listener) =>
    window.addEventListener('host-event', (event) => {
      const { name, value } = (event as CustomEvent<{ name: string; value: unknown }>).detail;
      listener(name, value);
    }),
  );
  window.showQuestion = showQuestion;
  showMenuOnAlt(
    () => ask('menu', []) as Promise<readonly ShownMenu[]>,
    (id) => void ask('chooseMenuItem', [id]),
  );
}
