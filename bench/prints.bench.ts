import type { Page } from 'playwright';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { fillLibrary } from './library-measures';
import type { Figure } from './run';

const few = 50;
const many = 500;
const rounds = 5;
const email = 'felix@example.com';

interface Measured {
  readonly shownMs: number;
  readonly changedMs: number;
}

/** Measures how soon many photos appear as prints and in another format, compared with few photos. */
export default async function prints(): Promise<Figure[]> {
  const program = await startProgram({ shop: { demo: true } });
  try {
    const token = await signInAs(program, email);
    fillLibrary(program, email, many);
    const measured = new Map<number, Measured[]>();
    // The first round doesn't count, because the shop is still creating pictures.
    for (let round = 0; round <= rounds; round++)
      for (const count of [few, many]) {
        const figures = await measure(program, token, count);
        if (round) measured.set(count, [...(measured.get(count) ?? []), figures]);
      }
    // Takes the minimum, because other programs on the machine can only make the times longer.
    const best = (count: number, of: keyof Measured) => Math.min(...measured.get(count)!.map((each) => each[of]));
    const line = (name: string, of: keyof Measured, atMost: number): Figure => ({
      name: `${many} photos${name}`,
      ours: best(many, of),
      limit: best(few, of),
      atMost,
    });
    return [line('', 'shownMs', 1.3), line(' in another format', 'changedMs', 2)];
  } finally {
    await program.close();
  }
}

/** Uses a new project that already has its photos, so that none are read or uploaded during the measurement. */
async function measure(program: Program, token: string, count: number): Promise<Measured> {
  const { shop, page } = program;
  const albumCode = crypto.randomUUID();
  const projectImages = Array.from({ length: count }, (_, index) => `PHOTO_${index}.jpg`).join(',');
  const named = { pid: 'PR-10X15', albumName: 'Bench', albumXml: 'dGVzdA==', appVersion: 'EDIT v 2.0.0' };
  await ask(shop, 'album/save', { ...named, albumCode, projectImages }, token);
  await program.go(`/lite/${albumCode}?productId=PR-10X15`);
  await page.locator('app-start-dialog [type=submit]').waitFor();
  const shownMs = await timeOf(page, 'app-start-dialog [type=submit]', 'app-print-card');
  await page.locator('ngb-modal-window').waitFor({ state: 'detached' });
  const size = page.locator('#print-size');
  const tab = page.locator('.ed-tab.on');
  // Selects both formats once, so that their data is loaded before the measurement.
  for (const [format, name] of [
    ['PR-13X18', '13 × 18'],
    ['PR-10X15', '10 × 15'],
  ] as const) {
    await size.selectOption(format);
    await tab.getByText(name).waitFor();
  }
  const changedMs = await page.evaluate(async () => {
    const select = document.querySelector<HTMLSelectElement>('#print-size')!;
    const start = performance.now();
    select.value = 'PR-13X18';
    select.dispatchEvent(new Event('change'));
    while (!document.querySelector('.ed-tab.on')!.textContent.includes('13 × 18'))
      await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  // Saves, so that opening the next project doesn't ask about unsaved changes.
  const save = page.getByRole('button', { name: 'Speichern' });
  await save.click();
  await page.locator('app-history-tools button:last-of-type[aria-disabled=true]:not([aria-busy=true])').waitFor();
  return { shownMs, changedMs };
}

/** Returns the time from a click until an element is there and drawn. */
const timeOf = (page: Page, clicked: string, awaited: string): Promise<number> =>
  page.evaluate(
    async ([button, thing]) => {
      const start = performance.now();
      document.querySelector<HTMLElement>(button!)!.click();
      while (!document.querySelector(thing!)) await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [clicked, awaited],
  );
