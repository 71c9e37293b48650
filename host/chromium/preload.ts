import { makeBridge } from '../preload';

declare const pagesOrigin: string;
declare global {
  interface Window {
    askHost?: (operation: string, args: unknown[]) => Promise<unknown>;
  }
}

// The browser gives `askHost` to every page; strangers lose it here, and the host doesn't answer them either.
const ask = window.askHost!;
delete window.askHost;

if (location.origin === pagesOrigin) {
  window.desktopBridge = makeBridge(ask, (listener) =>
    window.addEventListener('host-event', (event) => {
      const { name, value } = (event as CustomEvent<{ name: string; value: unknown }>).detail;
      listener(name, value);
    }),
  );
}
