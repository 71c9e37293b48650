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

/** Root, as in a container, cannot have the sandbox; Chromium warns of that in every window unless it is under test. */
const isRoot = process.getuid?.() === 0;

/** What a window of one's own doesn't need, and what would ask the network or the customer for something at each start. */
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
  // Steps back are to be seen, and pages behind others to go on.
  '--disable-back-forward-cache',
  '--disable-background-timer-throttling',
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
  '--disable-popup-blocking',
  '--disable-features=AvoidUnnecessaryBeforeUnloadCheckSync,HttpsUpgrades,MediaRouter,PaintHolding',
];

export interface Browser {
  context: BrowserContext;
  /** Whether it has ended by itself, and not because its last window was closed. */
  hasCrashed(): boolean;
  /** Ends it as a crash would. */
  kill(): void;
}

/** Starts the browser at once; its driver, which takes nearly as long to load, comes meanwhile. */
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
            // Pages take a screen that there isn't for one without a mouse.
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
  // Node would read through all of an imported package for its names first.
  const { chromium } = createRequire(import.meta.url)('playwright') as typeof import('playwright');
  const connected = await Promise.race([
    // A busy machine may take its time.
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
 * A folder for what pages store while the browser runs. It is a new one at every start: the page's address is new, too,
 * and what is to last, the host keeps. A program that was killed has left its own behind, with the customer's session.
 */
function newProfile(profiles: string): string {
  mkdirSync(profiles, { recursive: true });
  for (const earlier of readdirSync(profiles)) void forget(join(profiles, earlier));
  const profile = mkdtempSync(join(profiles, 'browser-'));
  mkdirSync(join(profile, 'Default'));
  // The program has languages of its own.
  writeFileSync(join(profile, 'Default/Preferences'), JSON.stringify({ translate: { enabled: false } }));
  return profile;
}

/** A browser that is still ending may write there for long: then the next start tries again. */
const forget = (profile: string): Promise<void> =>
  rm(profile, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});

/** What the browser tells, as far as it is looked at here. */
interface Message {
  method?: string;
  /** Of the page or frame that it is about. */
  sessionId?: string;
  params?: { sessionId?: string; targetInfo?: { type: string } };
}

/** Messages to and from the browser, each of which ends with a zero. */
function pipe(to: Writable, from: Readable, ended: Promise<unknown>): ConnectOverCDPTransport {
  let begun = '';
  /** The sessions of frames that have a process of their own. */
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
      // The driver would give up the whole page, where only a stranger's part of it has ended.
      if (message.method === 'Inspector.targetCrashed' && frames.has(message.sessionId!)) continue;
      // Each message by itself: the driver finishes what one brings about before it hears the next.
      setImmediate(() => transport.onmessage?.(message));
    }
  });
  // How the browser ended is known before its driver tells that the windows have gone.
  ended.then(() => transport.onclose?.()).catch(() => {});
  // The browser may be gone before it has heard the last message.
  to.on('error', () => {});
  return transport;
}
