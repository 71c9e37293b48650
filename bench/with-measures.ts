import { build } from 'esbuild';
import { basename, join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { findChromium } from '../host/chromium/find-chromium.mjs';

/**
 * Opens an empty page in which the exports of a file from this folder are available as `measures`. Workers are served
 * under the name of their file.
 */
export async function withMeasures<Result>(
  file: string,
  measure: (page: Page) => Promise<Result>,
  workers: readonly string[] = [],
): Promise<Result> {
  const script = await bundled(file);
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    // Creating UUIDs requires a page with a secure origin.
    await page.route('http://localhost/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
    for (const worker of workers) {
      const body = await bundled(worker);
      const address = `http://localhost/${basename(worker, '.ts')}`;
      await page.route(address, (route) => route.fulfill({ contentType: 'text/javascript', body }));
    }
    await page.goto('http://localhost/');
    await page.addScriptTag({ content: script });
    return await measure(page);
  } finally {
    await browser.close();
  }
}

async function bundled(file: string): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [join(import.meta.dirname, file)],
    bundle: true,
    write: false,
    format: 'iife',
    globalName: 'measures',
    target: 'es2022',
    define: { 'import.meta.url': '"http://localhost/"' },
  });
  return outputFiles[0]!.text;
}
