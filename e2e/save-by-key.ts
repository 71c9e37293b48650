import type { Program } from './harness';

/**
 * Saves the open project and waits until everything is stored. The editor may already be saving an earlier state
 * automatically.
 */
export async function saveByKey({ page }: Program): Promise<void> {
  const saving = page.waitForResponse((reply) => reply.url().endsWith('album/save'));
  await page.keyboard.press('Control+s');
  await saving;
  await page.locator('button[aria-busy=false][aria-disabled=true]', { hasText: 'Speichern' }).waitFor();
}
