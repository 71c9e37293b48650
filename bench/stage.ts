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
  const args = ['--enable-precise-memory-info', '--js-flags=--expose-gc'];
  const browser = await chromium.launch({ executablePath: findChromium(), args });
  const fresh = async () => {
    const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    await page.goto(`${server.address}#empty`);
    await page.waitForFunction(() => 'measures' in window);
    return page;
  };
  try {
    const page = await fresh();
    const drawing = await page.evaluate(() => measures.measureDrawing());
    const thumbnails = await page.evaluate(() => measures.measureThumbnails());
    await page.close();

    const opened: Record<number, { ms: number; bytes: number }[]> = { 1: [], 100: [] };
    // The first round warms the server's pictures.
    for (const count of [1, 1, 100, 1, 100, 1, 100]) {
      const tab = await fresh();
      const before = await usedMemory(tab);
      const ms = await tab.evaluate((pages) => measures.openProject(pages), count);
      opened[count]!.push({ ms, bytes: (await usedMemory(tab)) - before });
      await tab.close();
    }
    opened[1]!.shift();
    const least = (count: number, field: 'ms' | 'bytes') => Math.min(...opened[count]!.map((each) => each[field]));
    return {
      ...drawing,
      'first page': least(100, 'ms') / least(1, 'ms'),
      memory: least(100, 'bytes') / least(1, 'bytes'),
      thumbnails,
    };
  } finally {
    await browser.close();
    server.close();
  }

  /** Memory of the page's own process, pictures included, after what nobody holds has gone. */
  async function usedMemory(page: Page): Promise<number> {
    await page.evaluate(async () => {
      for (let round = 0; round < 3; round++) {
        (globalThis as unknown as { gc(): void }).gc();
        await new Promise((resolve) => setTimeout(resolve, 150));
      }
    });
    return processMemory();
  }
}

/** Memory of this run's browser in bytes: its processes' own share. */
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
      kilobytes += Number(/^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${pid}/smaps_rollup`, 'utf8'))?.[1] ?? 0);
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
