import { afterEach, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';
const button = (name: string) => program.page.getByRole('button', { name, exact: true });

test('types and styles a text on the page, undoes a change, and reads the saved text back unchanged', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page, shop } = program;
  await page.locator('main h1').first().waitFor();
  const token = await signInAs(program);
  const stored = async () => String((await ask(shop, 'album/projectxml', { albumCode }, token)).text);
  /** Returns the stored text element that contains some words. */
  const text = async (words: string) => {
    const nodes = (await stored()).split('<node type="text"');
    return nodes.find((node) => node.includes(words))?.split('</node>')[0];
  };
  const open = async () => {
    await program.go(`/pro/PB-A4L-HC/${albumCode}`);
    await page.locator('.ed-strip canvas').first().waitFor();
    await page.locator('.ed-strip .page-tile').nth(3).click();
  };

  await open();
  await page.locator('.ed-rail button', { hasText: 'Text' }).click();
  await button('+ Neues Textfeld').click();
  // Changes the font, because the one of the book's title has no italics.
  await page.locator('app-font-family-tool button').first().click();
  await page.locator('app-font-family-tool').getByText('Roboto', { exact: true }).click();
  await page.keyboard.type('Ein Tag\nam Meer');
  // Text pasted from another program loses its formatting, and emojis are removed because they can't be printed.
  await page.evaluate(() => {
    const data = new DataTransfer();
    data.setData('text/html', '<b style="color: red"> und Wind</b>');
    data.setData('text/plain', ' und Wind \u{1F30A}');
    const field = document.activeElement as HTMLTextAreaElement;
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, bubbles: true }));
    document.execCommand('insertText', false, data.getData('text/plain'));
  });
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Control+Shift+ArrowLeft');
  await button('Fett').click();
  await expect.poll(() => button('Fett').getAttribute('aria-pressed')).toBe('true');
  await button('Kursiv').click();
  await expect.poll(() => button('Kursiv').getAttribute('aria-pressed')).toBe('true');
  await button('Rückgängig').click();
  // The text is still being edited, and its last word is still selected. The rest of the text isn't bold.
  await expect.poll(() => button('Kursiv').getAttribute('aria-pressed')).toBe('false');
  await page.keyboard.press('Escape');
  await expect.poll(() => button('Fett').getAttribute('aria-pressed')).toBe('false');
  await button('Schriftgröße +').click();
  await saveByKey(program);

  const saved = await text('am Meer und Wind');
  expect(saved).toContain('Roboto-Bold');
  expect(saved).not.toContain('Italic');
  expect(saved).toContain('<fontsize>18</fontsize>');

  await program.go('/');
  await page.locator('main h1').first().waitFor();
  await open();
  await saveByKey(program);
  expect(await text('am Meer und Wind')).toBe(saved);

  // All typing in one go is a single undo step, however long it takes.
  await page.locator('.ed-rail button', { hasText: 'Text' }).click();
  await button('+ Neues Textfeld').click();
  await page.keyboard.type('Noch ein Text, der wieder verschwindet.');
  await button('Rückgängig').click();
  await button('Rückgängig').click();
  await saveByKey(program);
  expect(await text('verschwindet')).toBeUndefined();
});

test('edits the text of a spine in a dialog, and keeps it when the dialog is cancelled', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go('/pro/PB-A4L-HC/3f1f4f66-6f0e-4f0c-9a1c-5d8c2f6d7a10?coverCode=HC-PADDED&pageCount=24');
  await page.locator('.ed-strip canvas').first().waitFor();
  const spine = async () => {
    const paper = (await page.locator('.paper').first().boundingBox())!;
    await page.mouse.dblclick(paper.x + paper.width / 2, paper.y + paper.height / 2);
  };
  const field = page.locator('#editTextMob');
  // An empty book first asks for photos.
  const question = page.getByRole('dialog');
  await question.getByRole('button', { name: 'Schließen' }).click();
  await question.waitFor({ state: 'detached' });
  await expect.poll(async () => (await spine(), field.isVisible())).toBe(true);
  await page.keyboard.type('Norwegen\u2600 2026');
  expect(await field.inputValue()).toBe('Norwegen 2026');
  // Once the font has loaded, characters that it doesn't contain are removed.
  await expect.poll(async () => (await page.keyboard.type('Ж'), field.inputValue())).toBe('Norwegen 2026');
  await button('OK').click();
  await field.waitFor({ state: 'detached' });
  await spine();
  await expect.poll(() => field.inputValue()).toBe('Norwegen 2026');
  await page.keyboard.press('Control+a');
  await page.keyboard.type('Schweden');
  await button('Zurück').click();
  await field.waitFor({ state: 'detached' });
  // Customers who use the keyboard open the text with Enter.
  await page.keyboard.press('Enter');
  await expect.poll(() => field.inputValue()).toBe('Norwegen 2026');
});
