import type { Page } from 'playwright';
import { processMemory } from './memory';
import type { Figure } from './run';
import { onStage, serveStage } from './stage-server';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./stage-measures');

/**
 * Measures how fast a page is drawn and edited, compared with the canvas library alone and the same decoded pictures.
 */
export default async function stage(): Promise<Figure[]> {
  const server = await serveStage();
  try {
    const drawing = await onStage(server.address, async (page) => [
      ...(await page.evaluate(() => measures.measureDrawing())),
      await page.evaluate(() => measures.measureThumbnails()),
    ]);
    const opened: Record<number, { ms: number; bytes: number }[]> = { 1: [], 100: [] };
    for (let round = 0; round < 9; round++) {
      for (const count of [1, 100]) {
        const measured = await onStage(server.address, async (page) => {
          await page.evaluate(() => measures.warmUp());
          const before = await usedMemory(page);
          const ms = await page.evaluate((pages) => measures.openProject(pages), count);
          return { ms, bytes: (await usedMemory(page)) - before };
        });
        // The first round doesn't count, because the server is still creating pictures.
        if (round) opened[count]!.push(measured);
      }
    }
    /** Leaves out the extremes, because other programs on the machine disturb single rounds. */
    const middle = (count: number, field: 'ms' | 'bytes') => {
      const inner = opened[count]!.map((each) => each[field])
        .toSorted((a, b) => a - b)
        .slice(2, -2);
      return inner.reduce((sum, value) => sum + value, 0) / inner.length;
    };
    const book = (name: string, field: 'ms' | 'bytes'): Figure => ({
      name,
      ours: middle(100, field),
      limit: middle(1, field),
      atMost: 1.2,
      ...(field === 'bytes' && { unit: field }),
    });
    return [...drawing, book('first page', 'ms'), book('memory', 'bytes')];
  } finally {
    server.close();
  }
}

/** Returns the browser's memory use after garbage collection, including pictures. */
async function usedMemory(page: Page): Promise<number> {
  await page.evaluate(async () => {
    for (let round = 0; round < 3; round++) {
      (globalThis as unknown as { gc(): void }).gc();
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
  });
  return processMemory();
}
