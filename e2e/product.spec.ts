import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ route: '/app/karten' });
});
afterAll(() => program.close());

test('a button of a content page opens the editor as a guest', async () => {
  const { page } = program;
  await page.locator('app-cta').getByRole('button', { name: 'Karte gestalten' }).click();
  await expect.poll(() => page.url()).toMatch(/#\/pro\/CF-A6P\/[\da-f-]{36}/);
  await page.locator('app-pro-editor canvas').first().waitFor();
});
