/*
 * Opens the most visited pages of each edition and expects no faults in their labels. The texts of
 * all languages are read once, and for each language they are split into its own and those that
 * give away another one. These lists go into the page together with the label check, at every
 * window width. A last test repeats this while the shop's text files can't be loaded.
 */
import { mkdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import { editionOf } from '#editions/editions';
import { languages, pagePaths } from '#editions/pages';
import { categoryOf } from '#local-shop/catalogue/categories';
import { say } from '#local-shop/catalogue/words';
import { ownWording, textsOf } from '#local-shop/store/texts';
import { readTexts, tableOf } from '../tools/texts';
import { type Program, startProgram } from './harness';
import { labelFaults } from './label-faults';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const pictures = join(tmpdir(), 'languages');
mkdirSync(pictures, { recursive: true });

/**
 * Collects the strings at any depth: { a: 'Ja ', b: { c: 'Nein' } } becomes ['Ja', 'Nein'].
 */
const leaves = (texts: unknown): string[] =>
  typeof texts === 'string' ? [texts.trim()] : Object.values(texts as object).flatMap(leaves);
const { pages, editors } = readTexts(fileURLToPath(new URL('..', import.meta.url)));
const textsIn = (language: string) =>
  leaves([tableOf(pages, language), tableOf(editors, language), ownWording(language)]);

/** Returns the texts of a language, and those that only occur in other languages. */
function wordsOf(language: string): { own: string[]; foreign: string[] } {
  // The shop's words use the English text as their key.
  const shops = textsOf('words', language) ?? Object.keys(textsOf('words', 'fr')!);
  const own = [...textsIn(language), ...leaves(shops)];
  const others = languages.filter((other) => other !== language).flatMap(textsIn);
  // Texts that both languages share prove nothing, and neither do very short ones such as "OK", so
  // they don't count as foreign.
  return { own, foreign: [...new Set(others)].filter((text) => text.length > 3 && !own.includes(text)) };
}

/** Returns all problems with labels on an edition's most visited pages. */
async function faultsOn(edition: string, language: string, widths: readonly number[]): Promise<string[]> {
  const { page } = program;
  const words = wordsOf(language);
  const paths = pagePaths(editionOf(edition), language);
  const faults: string[] = [];
  // The third entry is an element that shows that the page has its content.
  for (const [name, route, sign] of [
    ['home', '/', 'main h1'],
    ['product', `${say(categoryOf('PHOTOBOOK').url, language)}?product=PB-21-HC`, 'app-product-images'],
    ['cart', `/app/${paths.CART_PREVIEW}`, 'article.line'],
    ['account', `/app/${paths.ACCOUNT_PREVIEW}`, 'app-settings-section'],
    ['editor', '/pro/PB-A4L-HC/80b99ceb-9235-475d-a14a-543328fd5a14', '.ed-strip canvas'],
  ] as const) {
    await program.go(route);
    await page.locator(sign).first().waitFor();
    // Texts and pictures may still arrive after the sign has appeared, and would change the labels
    // during the check.
    await page.waitForLoadState('networkidle');
    for (const width of widths) {
      await page.setViewportSize({ width, height: width === 1000 ? 640 : 900 });
      await page.screenshot({ path: join(pictures, `${language}-${name}-${width}.png`) });
      // Playwright sends the function to the page as source text, so it can't use imports or
      // variables from outside its body.
      const found = await page.evaluate(labelFaults, words);
      faults.push(...found.map((fault) => `${name} at ${width}: ${fault}`));
    }
  }
  return faults;
}

test.each([
  ['VLK-DE', 'de'],
  ['NRA-UK', 'en'],
  ['NRA-FR', 'fr'],
  ['NRA-IT', 'it'],
  ['NRA-ES', 'es'],
  ['NRA-NL', 'nl'],
  ['NRA-DK', 'da'],
  ['NRA-SE', 'sv'],
])('%s is in its own language, and every label fits', async (edition, language) => {
  program = await startProgram({ edition, shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program, 'clara@example.com', edition);
  // Comparing the list itself, not its length, makes a failure name each fault.
  expect(await faultsOn(edition, language, [1440, 1000])).toEqual([]);
});

test('uses its own texts when the shop has none', async () => {
  program = await startProgram({ edition: 'NRA-SE', shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program, 'clara@example.com', 'NRA-SE');
  const asked: string[] = [];
  await program.page.route(/keywords-desktop-|editorKeys\//, (route) => {
    asked.push(route.request().url());
    return route.fulfill({ status: 404 });
  });
  // The texts from the first start are still in memory. After the reload, the page has to ask for
  // them again and gets the 404 replies.
  await program.page.reload();
  expect(await faultsOn('NRA-SE', 'sv', [1440])).toEqual([]);
  // Proves that the page did ask for such files. Without this, the test would also pass if their
  // addresses changed and nothing was blocked.
  expect(asked.length).toBeGreaterThan(1);
});
