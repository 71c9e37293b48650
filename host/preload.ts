import { type DesktopBridge, hostEvents, hostMessages, hostRequests } from './bridge-contract';

/** Creates the bridge for a page. `ask` sends a request to the host, and `hear` listens to its events. */
export function makeBridge(
  ask: (operation: string, args: unknown[]) => Promise<unknown>,
  hear: (listener: (event: string, value: unknown) => void) => void,
): DesktopBridge {
  // Requests the session before the page's first script runs, because the page needs it to start.
  let session: Promise<unknown> | undefined = ask('loadUserInfo', []);
  // The caller of `loadUserInfo` handles a failure.
  session.catch(() => {});
  const loadUserInfo = (): Promise<unknown> => {
    const early = session ?? ask('loadUserInfo', []);
    session = undefined;
    return early;
  };

  const callbacks = new Map<string, ((value: unknown) => void)[]>();
  // Events that arrive before the page has a listener are kept for the first one.
  const waiting = new Map<string, unknown>();

  hear((event, value) => {
    const listeners = callbacks.get(event);
    if (listeners) for (const listener of listeners) listener(value);
    else waiting.set(event, value);
  });

  const operations: [string, unknown][] = [
    ...hostRequests.map((name): [string, unknown] => [name, (...args: unknown[]) => ask(name, args)]),
    ...hostMessages.map((name): [string, unknown] => [
      name,
      (...args: unknown[]) => void ask(name, args).catch((error) => console.warn(`${name}:`, error)),
    ]),
    ...hostEvents.map((name): [string, unknown] => [
      name,
      (callback: (value: unknown) => void) => {
        callbacks.set(name, [...(callbacks.get(name) ?? []), callback]);
        if (!waiting.has(name)) return;
        const value = waiting.get(name);
        waiting.delete(name);
        callback(value);
      },
    ]),
  ];
  return { ...Object.fromEntries(operations), loadUserInfo } as unknown as DesktopBridge;
}
