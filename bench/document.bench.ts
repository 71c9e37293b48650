import { build } from 'esbuild';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { findChromium } from '../tools/setup.mjs';
import type { Bench } from './run';

/** What the page has at hand. */
declare const measures: typeof import('./document-measures');

/**
 * Milliseconds for a book of 160 pages: reading it against the browser's own parser on the same text, writing it against
 * `JSON.stringify` of the same records.
 */
const measureDocument: Bench = async () => {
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
    const { read, write } = await page.evaluate(() => measures.measureDocument());
    return [
      { name: 'read', ...read, atMost: 2 },
      { name: 'write', ...write, atMost: 4 },
    ];
  } finally {
    await browser.close();
  }
};

export default measureDocument;
