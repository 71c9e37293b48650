import { build } from 'esbuild';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { findChromium } from '../tools/setup.mjs';

/** Opens an empty page in which everything that a file of this folder exports is at hand as `measures`. */
export async function withMeasures<Result>(file: string, measure: (page: Page) => Promise<Result>): Promise<Result> {
  const bundle = await build({
    entryPoints: [join(import.meta.dirname, file)],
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
    return await measure(page);
  } finally {
    await browser.close();
  }
}
