import { chromium } from 'playwright';
import { findChromium } from '../host/chromium/find-chromium.mjs';
import type { Figure } from './run';
import { serveStage } from './stage-server';

/** What the page has at hand. */
declare const measures: typeof import('./stage-measures');

/** How soon the boxes of a long book show that a photo was moved. */
export default async function instant(): Promise<Figure[]> {
  const server = await serveStage();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await page.goto(`${server.address}#empty`);
    await page.waitForFunction(() => 'measures' in window);
    return [await page.evaluate(() => measures.measureMove())];
  } finally {
    await browser.close();
    server.close();
  }
}
