/*
 * Opens five copies of a long book one after another in the same program and notes the memory
 * after each. Every copy is stored under its own album code before the editor opens it. The first
 * reading is the limit and the last one is the figure.
 */
import { startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { longBook, storeBook } from './long-book';
import { processMemory } from './memory';
import type { Figure } from './run';

const projects = 5;

/** Measures the program's memory with five long books open in tabs, compared with one. */
export default async function tabs(): Promise<Figure[]> {
  const program = await startProgram({ shop: { demo: true } });
  const used: number[] = [];
  try {
    const { page } = program;
    await page.locator('main h1').first().waitFor();
    const token = await signInAs(program);
    for (let count = 1; count <= projects; count++) {
      const albumCode = crypto.randomUUID();
      await storeBook(program, albumCode, token);
      await program.go(`/editor?productCode=${longBook}&albumCode=${albumCode}`);
      // The third book waits for the tab at index 2, which exists only while the two earlier tabs
      // are still open.
      await page
        .locator('.ed-tab')
        .nth(count - 1)
        .waitFor();
      await page.locator('app-page-view:not([aria-busy=true])').waitFor();
      await page.locator('.ed-strip canvas').first().waitFor();
      await page.waitForLoadState('networkidle');
      await page.requestGC();
      used.push(processMemory());
    }
  } finally {
    await program.close();
  }
  return [{ name: 'five projects', ours: used.at(-1)!, limit: used[0]!, atMost: 2, unit: 'bytes' }];
}
