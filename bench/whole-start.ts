/*
 * Times complete starts from outside, once for the program through `npm start` and once for the
 * browser alone. Both spawn a process with a debugging port, poll that port until the wanted page
 * has painted, and subtract the moment of spawning. Afterwards the whole process group is ended
 * before its temporary folder is removed.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { findChromium } from '../host/chromium/find-chromium.mjs';
import { largestPaint } from './largest-paint';

const root = join(import.meta.dirname, '..');

/** Returns the time in milliseconds from `npm start` until the home page is painted. */
export async function programStarts(): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'start-'));
  const port = await freePort();
  // Opens a debugging port, because the program itself doesn't report when its page is painted.
  const browser = join(folder, 'chromium');
  // The script passes on all arguments it's given, and `exec` puts the browser in the place of the
  // shell, so no extra process remains between them.
  writeFileSync(browser, `#!/bin/sh\nexec "${findChromium()}" --remote-debugging-port=${port} "$@"\n`);
  chmodSync(browser, 0o755);
  const begun = Date.now();
  // `detached` gives the child a process group of its own, which `end` relies on.
  const program = spawn('npm', ['start', '--', '--hidden'], {
    cwd: root,
    env: { ...process.env, CHROME_BIN: browser },
    detached: true,
    stdio: 'ignore',
  });
  try {
    return (await paintedAt(port, /#\//)) - begun;
  } finally {
    await end(program);
    rmSync(folder, { recursive: true, force: true });
  }
}

/** Returns the time in milliseconds from starting only the browser until it has painted a static page. */
export async function browserStarts(address: string): Promise<number> {
  const profile = mkdtempSync(join(tmpdir(), 'profile-'));
  const port = await freePort();
  const isRoot = process.getuid?.() === 0;
  const begun = Date.now();
  const browser = spawn(
    findChromium(),
    [
      '--headless=new',
      `--remote-debugging-port=${port}`,
      `--user-data-dir=${profile}`,
      ...['--no-first-run', '--disable-background-networking', '--disable-sync', '--window-size=1440,900'],
      ...(isRoot ? ['--no-sandbox'] : []),
      address,
    ],
    { detached: true, stdio: 'ignore' },
  );
  try {
    return (await paintedAt(port, new RegExp(address))) - begun;
  } finally {
    await end(browser);
    // Removal is retried, because helper processes of the browser may still be writing to the
    // profile for a moment.
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
  }
}

/** Returns the point in time at which the largest part of a page was painted. */
async function paintedAt(port: number, address: RegExp): Promise<number> {
  // Until the browser listens and the page exists, an attempt yields nothing and is repeated after
  // 100 ms.
  for (const deadline = Date.now() + 60_000; Date.now() < deadline;) {
    const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined);
    const page = browser
      ?.contexts()
      .flatMap((context) => context.pages())
      .find((each) => address.test(each.url()));
    // Adding the time origin turns a time within the page into clock time, comparable with
    // `Date.now()`. A page begun at 10,000 and painted 400 ms later gives 10,400, so a spawn at
    // 9,500 means 900 ms.
    const time = page && (await largestPaint(page)) + (await page.evaluate(() => performance.timeOrigin));
    await browser?.close();
    if (time) return time;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error('No page stood within a minute.');
}

/**
 * The negative process ID signals the whole group, which includes what npm has started. The
 * listener is added before the signal, so the exit can't be missed.
 */
async function end(child: ChildProcess): Promise<void> {
  const ended = new Promise((resolve) => child.once('exit', resolve));
  process.kill(-child.pid!, 'SIGTERM');
  await ended;
}

/**
 * Port 0 lets the system choose a free port. It's released before returning, so that the browser
 * can listen on it.
 */
async function freePort(): Promise<number> {
  const server = createServer();
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  await new Promise((resolve) => server.close(resolve));
  return port;
}
