import { build } from 'esbuild';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { allLayouts } from '#local-shop/design/layouts/layout-list';
import { findChromium } from '../tools/setup.mjs';
import type { Bench } from './run';

/** What the page has at hand. */
declare const measures: typeof import('./auto-design-measures');

type Offered = Parameters<typeof measures.measureAutoDesign>[0];

/** Milliseconds for laying 300 photos out in a book of 100 pages, against writing the document of that book. */
const measureAutoDesign: Bench = async () => {
  const bundle = await build({
    entryPoints: [join(import.meta.dirname, 'auto-design-measures.ts')],
    bundle: true,
    write: false,
    format: 'iife',
    globalName: 'measures',
    target: 'es2022',
  });
  const layouts = allLayouts().filter(({ entry }) => entry.groupCode === 'BOOK_SQ');
  const list = layouts.map(({ entry }) => entry) as unknown as Offered;
  const bodies = layouts.map(({ entry, body }) => ({ ID: entry.ID, json: JSON.stringify(body) }));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    // Only pages from somewhere may make ids.
    await page.route('http://localhost/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
    await page.goto('http://localhost/');
    await page.addScriptTag({ content: bundle.outputFiles[0]!.text });
    const figures = await page.evaluate(
      ({ list: offered, bodies: texts }) => measures.measureAutoDesign(offered, texts),
      { list, bodies },
    );
    return [{ name: '100 pages', ...figures, atMost: 2 }];
  } finally {
    await browser.close();
  }
};

export default measureAutoDesign;
