import { type DesktopBridge, hostEvents, hostMessages, hostRequests } from './bridge-contract';

/**
 * Makes the bridge that a page sees, from the two wires that the desktop has: one that asks the host, one that hears it.
 */
export function makeBridge(
  ask: (operation: string, args: unknown[]) => Promise<unknown>,
  hear: (listener: (event: string, value: unknown) => void) => void,
): DesktopBridge {
  // The page's start waits for the session, so it is on its way before the page's first script.
  let session: Promise<unknown> | undefined = ask('loadUserInfo', []);
  // Whoever takes the session hears of a failure.
  session.catch(() => {});
  const loadUserInfo = (): Promise<unknown> => {
    const early = session ?? ask('loadUserInfo', []);
    session = undefined;
    return early;
  };

  const callbacks = new Map<string, ((value: unknown) => void)[]>();
  // What arrives while the page is still starting waits for its first listener.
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
