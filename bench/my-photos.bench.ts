import type { Page } from 'playwright';
import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { fillLibrary, longestFrame } from './library-measures';
import { median } from './median';
import { processMemory } from './memory';
import type { Figure } from './run';

const rounds = 9;
const email = 'felix@example.com';

interface Measured {
  readonly firstMs: number;
  readonly frameMs: number;
  readonly bytes: number;
  readonly rangeMs: number;
}

/**
 * Measures the customer's library with 20,000 photos compared with 200, and selecting a range of 5,000 photos compared
 * with 50.
 */
export default async function myPhotos(): Promise<Figure[]> {
  const [few, many] = [await measure(200, 50), await measure(20_000, 5000)];
  return [
    { name: 'first photos', ours: many.firstMs, limit: few.firstMs, atMost: 1.3 },
    { name: 'scroll', ours: many.frameMs, limit: few.frameMs, atMost: 1.2 },
    { name: 'memory', ours: many.bytes, limit: few.bytes, atMost: 1.5, unit: 'bytes' },
    { name: 'range', ours: many.rangeMs, limit: few.rangeMs, atMost: 2 },
  ];
}

async function measure(photos: number, range: number): Promise<Measured> {
  const program = await startProgram({ shop: { demo: true } });
  try {
    await signInAs(program, email);
    fillLibrary(program, email, photos, range);
    const { page } = program;
    const first: number[] = [];
    for (let round = 0; round <= rounds; round++) {
      await program.go('/app/hilfe');
      await page.locator('app-my-photos').waitFor({ state: 'detached' });
      const ms = await open(page);
      // The first round doesn't count, because the program is still loading and the shop is creating pictures.
      if (round) first.push(ms);
    }
    const frames: number[] = [];
    for (let round = 0; round <= rounds; round++) {
      const ms = await longestFrame(page.locator('app-my-photos app-photo-grid'));
      if (round) frames.push(ms);
    }
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('HeapProfiler.collectGarbage');
    const bytes = processMemory();
    // Takes the minimum, because other programs on the machine can only make frames longer.
    return { firstMs: median(first), frameMs: Math.min(...frames), bytes, rangeMs: await chooseRange(program, range) };
  } finally {
    await program.close();
  }
}

/** Returns the time from clicking the link until the first photos are painted. */
const open = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const start = performance.now();
    location.hash = '/app/fotos?view=taken';
    for (;;) {
      const pictures = document.querySelectorAll<HTMLImageElement>('app-my-photos app-photo-tile img');
      if ([...pictures].some(({ complete, naturalWidth }) => complete && naturalWidth)) break;
      await new Promise(requestAnimationFrame);
    }
    return performance.now() - start;
  });

/** Returns the time from a Shift-click on the last photo of an album until the ticks are painted. */
async function chooseRange({ page }: Program, range: number): Promise<number> {
  await page.locator('app-library-side').getByText('Bench').click();
  const tile = (index: number) => page.locator(`app-my-photos button.tile[title="IMG_${index}.jpg"]`);
  await tile(0).locator('img').waitFor();
  const grid = page.locator('app-my-photos app-photo-grid');
  const times: number[] = [];
  for (let round = 0; round <= rounds; round++) {
    await grid.evaluate((list) => void (list.scrollTop = 0));
    await tile(0).click();
    await grid.evaluate((list) => void (list.scrollTop = list.scrollHeight));
    await tile(range - 1)
      .locator('img')
      .waitFor();
    const ms = await tile(range - 1).evaluate(async (last, count) => {
      const start = performance.now();
      last.dispatchEvent(new MouseEvent('click', { bubbles: true, shiftKey: true }));
      while (!document.querySelector('app-selection-bar b')?.textContent?.includes(count))
        await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - start;
    }, String(range));
    if (round) times.push(ms);
    await page.locator('app-selection-bar button').first().click();
    await page.locator('.modal.show button.btn-primary').click();
    await page.locator('.modal').waitFor({ state: 'detached' });
  }
  return Math.min(...times);
}
