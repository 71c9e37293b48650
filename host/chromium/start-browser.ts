import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readdirSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import type { BrowserContext, ConnectOverCDPTransport } from 'playwright';
import type { Size } from '../desktop';
import { findChromium } from './find-chromium.mjs';

/** Root can't use the sandbox, for example in a container. `--test-type` hides Chromium's warning about that. */
const isRoot = process.getuid?.() === 0;

/**
 * Turns off browser features that an app window doesn't need, or that would access the network or ask the customer at
 * each start.
 */
const switches = [
  '--no-first-run',
  '--no-default-browser-check',
  '--no-service-autorun',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-default-apps',
  '--disable-extensions',
  '--disable-search-engine-choice-screen',
  '--disable-sync',
  '--password-store=basic',
  '--use-mock-keychain',
  // Going back loads the page again, and pages in hidden windows keep running.
  '--disable-back-forward-cache',
  '--disable-background-timer-throttling',
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
  '--disable-popup-blocking',
  '--disable-features=AvoidUnnecessaryBeforeUnloadCheckSync,HttpsUpgrades,MediaRouter,PaintHolding',
];

export interface Browser {
  context: BrowserContext;
  /** Whether the browser ended by itself and not because its last window was closed. */
  hasCrashed(): boolean;
  /** Ends the browser like a crash. */
  kill(): void;
}

/** Starts the browser, and loads its driver at the same time because that takes nearly as long. */
export async function startBrowser(profiles: string, hidden?: Size): Promise<Browser> {
  const profile = newProfile(profiles);
  const browser = spawn(
    findChromium(),
    [
      ...switches,
      `--user-data-dir=${profile}`,
      '--remote-debugging-pipe',
      ...(hidden
        ? [
            '--headless',
            '--hide-scrollbars',
            '--mute-audio',
            '--force-color-profile=srgb',
            // Without a screen, Chromium reports no mouse, and pages would adapt to that.
            '--blink-settings=primaryHoverType=2,availableHoverTypes=2,primaryPointerType=4,availablePointerTypes=4',
            `--window-size=${hidden.width},${hidden.height}`,
          ]
        : []),
      ...(isRoot ? ['--no-sandbox', '--test-type'] : []),
      // The window starts empty, so that the page finds the bridge in place.
      '--app=data:text/html,',
    ],
    { stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'], detached: process.platform !== 'win32' },
  );
  let lastWords = '';
  browser.stderr!.on('data', (words) => (lastWords = `${lastWords}${words}`.slice(-1000)));
  browser.once('exit', () => void forget(profile));
  const ended = once(browser, 'exit');
  // `require` is faster here: for an `import`, Node would first scan the whole package for its exports.
  const { chromium } = createRequire(import.meta.url)('playwright') as typeof import('playwright');
  const connected = await Promise.race([
    // No timeout, because a busy machine may take long.
    chromium.connectOverCDP(pipe(browser.stdio[3] as Writable, browser.stdio[4] as Readable, ended), { timeout: 0 }),
    ended.then(() => Promise.reject(new Error(`The browser didn't start. ${lastWords}`))),
  ]);
  const context = connected.contexts()[0]!;
  if (hidden) await context.pages()[0]!.setViewportSize(hidden);
  return {
    context,
    hasCrashed: () => !!browser.signalCode || !!browser.exitCode,
    kill: () => void browser.kill('SIGKILL'),
  };
}

/**
 * Creates an empty profile for each start. Nothing in it has to last: the page's address changes with each start, and
 * the host stores what should be kept. Also deletes profiles that a killed program left behind, because they contain
 * the customer's session.
 */
function newProfile(profiles: string): string {
  mkdirSync(profiles, { recursive: true });
  for (const earlier of readdirSync(profiles)) void forget(join(profiles, earlier));
  const profile = mkdtempSync(join(profiles, 'browser-'));
  mkdirSync(join(profile, 'Default'));
  // The program has its own language menu.
  writeFileSync(join(profile, 'Default/Preferences'), JSON.stringify({ translate: { enabled: false } }));
  return profile;
}

/** Deletes a profile. If a browser that is still closing keeps writing to it, the next start tries again. */
const forget = (profile: string): Promise<void> =>
  rm(profile, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});

/** The parts of the browser's messages that are used here. */
interface Message {
  method?: string;
  /** Session of the page or frame that the message is about. */
  sessionId?: string;
  params?: { sessionId?: string; targetInfo?: { type: string } };
}

/** Exchanges messages with the browser. Each message ends with a null character. */
function pipe(to: Writable, from: Readable, ended: Promise<unknown>): ConnectOverCDPTransport {
  let begun = '';
  /** Sessions of frames that run in their own process. */
  const frames = new Set<string>();
  const transport: ConnectOverCDPTransport = {
    send: (message) => void to.write(`${JSON.stringify(message)}\0`),
    async close() {
      to.write(`${JSON.stringify({ id: -9999, method: 'Browser.close' })}\0`);
      await ended;
    },
  };
  from.setEncoding('utf8').on('data', (part: string) => {
    const [end, ...next] = part.split('\0');
    begun += end;
    for (const begin of next) {
      const message = JSON.parse(begun) as Message;
      begun = begin;
      if (message.params?.targetInfo?.type === 'iframe' && message.params.sessionId)
        frames.add(message.params.sessionId);
      // The driver would treat the whole page as crashed, although only an embedded frame has.
      if (message.method === 'Inspector.targetCrashed' && frames.has(message.sessionId!)) continue;
      // Delivers each message separately, so that the driver finishes handling one before it gets the next.
      setImmediate(() => transport.onmessage?.(message));
    }
  });
  // Waits for the exit, so that `hasCrashed` is known before the driver reports the closed windows.
  ended.then(() => transport.onclose?.()).catch(() => {});
  // The browser may have ended before it could read the last message.
  to.on('error', () => {});
  return transport;
}
