import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
});
afterAll(() => program.close());

const card = (name: string) => program.page.locator('app-project-card', { hasText: name });
const dialog = () => program.page.getByRole('dialog').last();
const press = (name: string) => dialog().getByRole('button', { name, exact: true }).click();

async function choose(project: string, action: string): Promise<void> {
  await card(project).getByRole('button', { name: 'Mehr' }).click();
  await program.page.getByRole('button', { name: action, exact: true }).click();
}

test('a project is renamed, copied and shared, and the friend orders it', async () => {
  const { page } = program;
  await signInAs(program);
  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').fill('skiwoch');
  await expect.poll(() => page.locator('app-project-card').count()).toBe(1);

  await choose('Skiwochenende', 'Projekt umbenennen');
  await dialog().getByLabel('Projektname').fill('Drei Tage Schnee');
  await press('Speichern');
  await page.getByPlaceholder('Projekte suchen').fill('schnee');

  // As another product of its kind, which opens at once.
  await choose('Drei Tage Schnee', 'Kopieren');
  await dialog().getByLabel('Name der Kopie').fill('Schnee für Oma');
  await dialog().getByLabel('Produkt').selectOption({ label: 'Fotobuch Hardcover A4 quer' });
  await press('Kopieren & öffnen');
  await expect.poll(() => page.url()).toContain('/pro/PB-A4L-HC/');
  await page.getByText('Schnee für Oma').first().waitFor();
  await program.go('/app/projekte');
  await card('Schnee für Oma').getByText('Fotobuch Hardcover A4 quer').waitFor();

  await choose('Schnee für Oma', 'Teilen');
  await dialog().getByLabel('Per E-Mail einladen').fill('felix@example.com');
  await dialog().getByText('Das Projekt für sich bestellen').click();
  await press('Speichern');
  await dialog().getByText('Bitte stimmen Sie den AGB zu').waitFor();
  await dialog().getByText('gelesen').click();
  await press('Jetzt teilen');
  await card('Schnee für Oma').getByText('Geteilt').waitFor();

  await signInAs(program, 'felix@example.com');
  await program.go('/app/geteilte-projekte');
  await card('Schnee für Oma').getByText('Geteilt von clara@example.com').waitFor();
  await choose('Schnee für Oma', 'In den Warenkorb');
  await expect.poll(() => page.url()).toContain('/app/warenkorb');
  await page.getByRole('heading', { name: 'Schnee für Oma' }).waitFor();
});
