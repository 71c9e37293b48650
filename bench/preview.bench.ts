import { build as bundle } from 'esbuild';
import { join } from 'node:path';
import { products } from '#local-shop/catalogue/products/products';
import { settingsOf } from '#local-shop/catalogue/records';
import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { processMemory } from './memory';
import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./preview-measures');

const rounds = 3;
/** A card that hasn't been ordered. For an ordered one, the editor would first offer a copy. */
const card = { productCode: 'CF-A6P', albumCode: '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c07' };

/**
 * Measures how soon a product is visible in 3D and how smoothly it rotates, compared with the engine alone, and how
 * much memory remains after closing it.
 */
export default async function preview(): Promise<Figure[]> {
  const program = await startProgram({ shop: { demo: true } });
  try {
    await program.page.locator('main h1').first().waitFor();
    await signInAs(program);
    return [await firstPicture(program), await frame(), await memory(program)];
  } finally {
    await program.close();
  }
}

/** Measures the time from the click until the product shows its page, including everything that has to load. */
async function firstPicture(program: Program): Promise<Figure> {
  const { page, shop } = program;
  const { outputFiles } = await bundle({
    entryPoints: [join(import.meta.dirname, 'preview-measures.ts')],
    bundle: true,
    minify: true,
    write: false,
    format: 'esm',
    target: 'es2022',
  });
  await page.route('**/bench.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: outputFiles[0]!.text }),
  );
  const [ours, limit]: [number[], number[]] = [[], []];
  // The first round doesn't count, because the shop is still creating pictures.
  for (let round = 0; round <= rounds; round++) {
    await openCard(program);
    const mine = await timeToPicture(program);
    await openCard(program);
    const theirs = await page.evaluate(
      async ([folder, productCode]) => {
        const start = performance.now();
        const address = '/bench.js';
        const { showBare } = (await import(address)) as typeof measures;
        await showBare(folder, productCode);
        return performance.now() - start;
      },
      [`${shop.url}/store/VLK-DE/preview/`, card.productCode] as const,
    );
    if (!round) continue;
    ours.push(mine);
    limit.push(theirs);
  }
  return { name: 'first picture', ours: Math.min(...ours), limit: Math.min(...limit), atMost: 1.5 };
}

/** Opens the card in a reloaded page, in which no part of the 3D engine is loaded. */
async function openCard(program: Program): Promise<void> {
  const { page } = program;
  await program.go(`/pro/${card.productCode}/${card.albumCode}`);
  await page.reload();
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.waitForLoadState('networkidle');
}

const timeToPicture = ({ page }: Program): Promise<number> =>
  page.getByRole('button', { name: 'Vorschau', exact: true }).evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    while (!document.querySelector('app-model-view canvas:last-child')) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });

/** Compares a book that shows all its pages with the same book without them. */
const frame = (): Promise<Figure> =>
  withMeasures('preview-measures.ts', async (page) => {
    const folder = new URL('../local-shop/store/pictures/preview/', import.meta.url).pathname;
    await page.route('http://localhost/preview/*', (route) =>
      route.fulfill({ path: join(folder, route.request().url().split('/').at(-1)!) }),
    );
    const settings: Record<string, unknown> = settingsOf(products['PB-A4L-HC']!);
    const times: Record<'true' | 'false', number[]> = { true: [], false: [] };
    // The engine needs a few rounds to reach its full speed.
    for (let round = 0; round < 5 * rounds; round++)
      for (const isTextured of [true, false])
        times[`${isTextured}`].push(
          await page.evaluate(
            ([look, textured]) => measures.turnAround('http://localhost/preview/', 'PB-A4L-HC', look, 14, textured),
            [settings, isTextured] as const,
          ),
        );
    return { name: 'frame', ours: Math.min(...times.true), limit: Math.min(...times.false), atMost: 1.5 };
  });

async function memory(program: Program): Promise<Figure> {
  const { page } = program;
  await openCard(program);
  const devtools = await page.context().newCDPSession(page);
  const openAndClose = async () => {
    await timeToPicture(program);
    await page.getByRole('button', { name: 'Vorschau schließen' }).click();
    await page.locator('app-model-view').waitFor({ state: 'detached' });
  };
  const used = async () => {
    await devtools.send('HeapProfiler.collectGarbage');
    return processMemory();
  };
  await openAndClose();
  const limit = await used();
  for (let opening = 1; opening < 10; opening++) await openAndClose();
  return { name: 'memory', ours: await used(), limit, atMost: 1.1, unit: 'bytes' };
}
