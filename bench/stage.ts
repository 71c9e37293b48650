import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { chromium, Page } from 'playwright';
import { findChromium } from '../tools/setup.mjs';
import { serveStage } from './stage-server';

/**
 * How fast the stage is, each against the bare canvas library with the same decoded pictures in the same run: ratios hold
 * on any machine. `tsx bench/stage.ts` prints them and fails where one is over its limit.
 */
const limits = {
  'first draw': 1,
  'dragged frame': 1,
  undo: 2,
  'first page': 1.2,
  memory: 1.2,
  thumbnails: 0.5,
} as const;

/** What the page has at hand. */
declare const measures: typeof import('./stage-measures');

export async function measureStage(): Promise<Record<keyof typeof limits, number>> {
  const server = await serveStage();
  try {
    const { thumbnails, ...drawing } = await inPage(server.address, async (page) => ({
      ...(await page.evaluate(() => measures.measureDrawing())),
      thumbnails: await page.evaluate(() => measures.measureThumbnails()),
    }));
    const opened: Record<number, { ms: number; bytes: number }[]> = { 1: [], 100: [] };
    for (let round = 0; round < 6; round++) {
      for (const count of [1, 100]) {
        const measured = await inPage(server.address, async (page) => {
          const before = await usedMemory(page);
          const ms = await page.evaluate((pages) => measures.openProject(pages), count);
          return { ms, bytes: (await usedMemory(page)) - before };
        });
        // The first round only makes the server's pictures.
        if (round) opened[count]!.push(measured);
      }
    }
    const least = (count: number, field: 'ms' | 'bytes') => Math.min(...opened[count]!.map((each) => each[field]));
    return {
      ...drawing,
      'first page': least(100, 'ms') / least(1, 'ms'),
      memory: least(100, 'bytes') / least(1, 'bytes'),
      thumbnails,
    };
  } finally {
    server.close();
  }
}

/** A browser of its own for each measurement: nothing of the last one is left in it. */
async function inPage<T>(address: string, measure: (page: Page) => Promise<T>): Promise<T> {
  const args = ['--enable-precise-memory-info', '--js-flags=--expose-gc'];
  const browser = await chromium.launch({ executablePath: findChromium(), args });
  try {
    const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    await page.goto(`${address}#empty`);
    await page.waitForFunction(() => 'measures' in window);
    return await measure(page);
  } finally {
    await browser.close();
  }
}

/** Memory of the browser, pictures included, after what nobody holds has gone. */
async function usedMemory(page: Page): Promise<number> {
  await page.evaluate(async () => {
    for (let round = 0; round < 3; round++) {
      (globalThis as unknown as { gc(): void }).gc();
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
  });
  return processMemory();
}

/** Memory of the pages that this run has open, in bytes: what their processes share with nobody. */
function processMemory(): number {
  const rows = execFileSync('ps', ['-eo', 'pid=,ppid=']).toString().trim().split('\n');
  const parents = rows.map((row) => row.trim().split(/\s+/).map(Number) as [number, number]);
  const family = new Set([process.pid]);
  for (let size = 0; size !== family.size;) {
    size = family.size;
    for (const [pid, parent] of parents) if (family.has(parent)) family.add(pid);
  }
  family.delete(process.pid);
  let kilobytes = 0;
  for (const pid of family) {
    try {
      if (!readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes('--type=renderer')) continue;
      const own = readFileSync(`/proc/${pid}/smaps_rollup`, 'utf8').matchAll(/^Private_\w+:\s+(\d+)/gm);
      for (const [, size] of own) kilobytes += Number(size);
    } catch {
      // It has ended meanwhile.
    }
  }
  return kilobytes * 1024;
}

if (process.argv[1] === import.meta.filename) {
  const measured = await measureStage();
  for (const [name, limit] of Object.entries(limits)) {
    const value = measured[name as keyof typeof limits];
    console.log(`${name.padEnd(16)} ${value.toFixed(2)}  (at most ${limit})`);
    if (value > limit) process.exitCode = 1;
  }
}
