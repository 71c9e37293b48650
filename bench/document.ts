import { build } from 'esbuild';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { findChromium } from '../tools/setup.mjs';

/**
 * How fast a book of 160 pages is read and written, against the browser's own parser on the same text and its own
 * `JSON.stringify` of the same records. `tsx bench/document.ts` prints both and fails where one is over its limit.
 */
const limits = { read: 2, write: 4 } as const;

/** What the page has at hand. */
declare const measures: typeof import('./document-measures');

export async function measureDocument(): Promise<Record<keyof typeof limits, number>> {
  const bundle = await build({
    entryPoints: [join(import.meta.dirname, 'document-measures.ts')],
    bundle: true,
    write: false,
    format: 'iife',
    globalName: 'measures',
    target: 'es2022',
  });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    // Only pages from somewhere may make ids.
    await page.route('http://localhost/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
    await page.goto('http://localhost/');
    await page.addScriptTag({ content: bundle.outputFiles[0]!.text });
    return await page.evaluate(() => measures.measureDocument());
  } finally {
    await browser.close();
  }
}

if (process.argv[1] === import.meta.filename) {
  const measured = await measureDocument();
  for (const [name, limit] of Object.entries(limits)) {
    const value = measured[name as keyof typeof limits];
    console.log(`${name.padEnd(16)} ${value.toFixed(2)}  (at most ${limit})`);
    if (value > limit) process.exitCode = 1;
  }
}
