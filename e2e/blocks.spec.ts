/*
 * Checks the shop's content pages in a real browser: each type of block, their links, readability
 * in several window sizes, films, damaged content and the choice of themes. The first test crawls
 * the content from the home page until it has seen the listed templates, then visits only the
 * pages that contributed one. All tests share one program and one list of page errors, so a test
 * that changes the window or the media settings affects those after it. Each test therefore sets
 * the size it depends on or puts its settings back.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { unreadable } from './readable';

/** All types of content blocks that the shop's editors can use on a page. */
const templates = new Set(
  `hero-carousel-v1 Hero-Carousel-V1 Hero-Half-Rounded Hero-Half-Split Hero-Full-Card Hero-Full-Overlay
  Hero-Full-Floating Hero-Full-Screen Strip-Wide Strip-Wide-Close Strip-Narrow Hero-Cover-L1-v1 Hero-Cover-R1-v1
  Hero-Cover-L3-v1 Hero-Cover-R3-v1 Hero-Cover-L4-v1 Hero-Cover-R4-v1 Hero-Cover-L5-v1 Hero-Cover-L-1-v1
  Hero-Cover-R-1-v1 Hero-Cover-L-3-V1 Hero-Cover-R-3-V1 Hero-Cover-L-4-v1 Hero-Cover-R-4-v1 Hero-Cover-L-5-v1
  Grid-1-v1 Grid-2-v1 Grid-3-v1 Grid-4-v1 Grid-8-v1 Grid-4D-v1 Gallery-1-4-collage-v1 Block-L-1-v1 Block-R-1-v1
  Block-L-3-v1 Block-R-3-v1 Block-C-20-v1 Block-C-21-v1 Block-C-22-v1 Block-C-21D-v1 Block-L-6-v1 Block-L-11-v1
  Text-10-v1 Text-11-v1 Text-12-v1 testimon-1-quotes-2-set-v1 top-title promo_list product_price_list contact_form omq
  omq_form theme_selector product_selector cancellation_form`.split(/\s+/),
);

/**
 * A block names its kind in design or, if that is absent, in type. Its id is also the id of the
 * element that holds it on the page.
 */
interface ContentPage {
  page_slug: string;
  page_content: { id: number; design?: string; type?: string }[];
}

let program: Program;
/**
 * Grows during the whole run. A test that expects errors has to empty it first and filter what it
 * finds.
 */
const errors: string[] = [];
beforeAll(async () => {
  program = await startProgram();
  program.page.on('pageerror', ({ message }) => errors.push(message));
  program.page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
});
afterAll(() => program.close());

/**
 * Holds promises instead of pages, so a second call shares a request that is still running. A slug
 * without a page is remembered too, as undefined.
 */
const known = new Map<string, Promise<ContentPage | undefined>>();
/** Returns the shop's content page with a slug. */
function pageAt(slug: string): Promise<ContentPage | undefined> {
  const address = `${program.shop.url}/content/VLK-DE/api/pages?locale=de&filters[page_slug][$eq]=${slug}`;
  if (!known.has(slug))
    known.set(
      slug,
      fetch(address).then(async (reply) => ((await reply.json()) as { data: ContentPage[] }).data[0]),
    );
  return known.get(slug)!;
}

/** Follows links from the home page until it has found pages that together contain all types of blocks. */
async function pagesWithAllBlocks(): Promise<ContentPage[]> {
  const slugs = new Set(['/dapp/home-login']);
  const missing = new Set(templates);
  const pages: ContentPage[] = [];
  // A set can grow while it is being looped over: slugs added below get their turn later, and
  // those already known are ignored. The loop ends when no page brings a new link.
  for (const slug of slugs) {
    const page = await pageAt(slug);
    if (!page) continue;
    // Searching the JSON text finds links at any depth. The pattern stops at a question mark, so
    // "/app/preise?product=X" gives "/app/preise".
    for (const [link] of JSON.stringify(page).matchAll(/\/app\/[\w-]+/g)) slugs.add(link);
    const found = page.page_content
      .map(({ design, type }) => design ?? type ?? '')
      .filter((name) => missing.delete(name));
    // delete() returns true only for a template that was still missing. A page whose blocks were
    // all found earlier is therefore not visited by the test.
    if (found.length) pages.push(page);
  }
  // Comparing the names instead of a count makes a failure list the templates that no page uses.
  expect([...missing]).toEqual([]);
  return pages;
}

test('every content block is on a page, fits wide and narrow windows, and has working links', async () => {
  const { page } = program;
  const links = new Set<string>();
  for (const { page_slug: slug, page_content: blocks } of await pagesWithAllBlocks())
    for (const width of [1440, 390]) {
      await page.setViewportSize({ width, height: 844 });
      // The home page's content has a slug under /dapp, but the program shows it at "/".
      await program.go(slug.startsWith('/dapp') ? '/' : slug);
      for (const { id, design, type } of blocks) {
        // The ids are numbers, and a CSS selector such as #12 would be invalid. The attribute
        // selector accepts them.
        const block = page.locator(`[id="${id}"] > *`).first();
        await block.scrollIntoViewIfNeeded();
        // A block that renders nothing useful collapses to almost no height, which the limit of 20
        // pixels catches.
        expect((await block.boundingBox())?.height, `${design ?? type} on ${slug}`).toBeGreaterThan(20);
      }
      // If the document is wider than the window, some block sticks out and the page scrolls
      // sideways.
      const wide = await page.evaluate(() => document.documentElement.scrollWidth);
      expect(wide, `${slug} at ${width}`).toBeLessThanOrEqual(width);
      const targets = await page
        .locator('main a.btn, main a.stretched-link')
        .evaluateAll((all) => all.map((link) => link.getAttribute('href')));
      // A link without href is recorded as a text that names the page. It contains neither # nor
      // ?, so the lookup below finds no page and the failure shows this text.
      for (const target of targets) links.add(target ?? `nothing on ${slug}`);
    }
  // Splitting "#/app/preise?x=1" at # and ? gives "", "/app/preise" and "x=1", and the second part
  // is the slug. Addresses that start with http aren't followed.
  for (const link of links)
    if (!link.startsWith('http')) expect(await pageAt(link.split(/[#?]/)[1]!), link).toBeTruthy();
  expect(errors).toEqual([]);
}, 240_000);

test.each([
  ['fade', 1440, 900],
  ['zoom', 1000, 640],
  ['slide-up', 390, 844],
] as const)('keeps unusual content readable: strips by %s at %i × %i', async (effect, width, height) => {
  const { page } = program;
  // Asks the page for less motion, so that the checks don't measure slides and strips halfway
  // through an animation.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.setViewportSize({ width, height });
  await program.go(`/app/muster-${effect}`);
  const tile = page.locator('.tile-card', { has: page.locator('.price-now') });
  // One of the four products doesn't exist.
  await expect.poll(() => tile.count()).toBe(3);
  await page.getByText('Alles über festes Papier und lange Umschläge.').waitFor();
  expect(await unreadable(page)).toEqual([]);

  const carousel = page.locator('app-hero-carousel-v1');
  // The height of the first slide is the measure for the others. A different height would make the
  // content below jump when the slides change.
  const heightBefore = (await carousel.boundingBox())!.height;
  for (const slide of ['second', 'third']) {
    await carousel.getByRole('button', { name: 'Weiter' }).click();
    expect(await unreadable(page, 'app-hero-carousel-v1'), `${slide} slide`).toEqual([]);
    expect((await carousel.boundingBox())!.height).toBe(heightBefore);
  }

  const menu = page.getByRole('button', { name: 'Menü' });
  // Narrow windows show a menu button, and wide ones open the same entries when the mouse is over
  // the navigation.
  if (await menu.isVisible()) await menu.click();
  else await page.getByRole('navigation').getByText('Geburtstagskarten').hover();
  await page.getByText('Geburtstagseinladung 6').first().waitFor();
  expect(await unreadable(page, 'app-header'), 'menu').toEqual([]);
  // The page is shared, so the setting goes back to the browser's default for the next test.
  await page.emulateMedia({ reducedMotion: null });
});

test('plays the film that belongs to a picture', async () => {
  const { page } = program;
  await page.setViewportSize({ width: 1440, height: 900 });
  await program.go('/app/muster-fade');
  await page.locator('.play lib-icon').first().click();
  const dialog = page.getByRole('dialog');
  const film = dialog.locator('video');
  // A readyState above 0 means that the browser has at least read the film's metadata, so the
  // source exists and can be decoded.
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.readyState)).toBeGreaterThan(0);
  await dialog.getByRole('button', { name: 'Schließen' }).click();
});

test('shows a page despite missing fields and pictures, and runs no scripts in it', async () => {
  const { page } = program;
  const trouble = readFileSync(new URL('files/trouble.json', import.meta.url), 'utf8');
  // Answers the page's request for this slug from the file, so the shop needs no such content.
  await page.route('**/api/pages**trouble**', (route) => route.fulfill({ json: { data: [JSON.parse(trouble)] } }));
  errors.length = 0;
  await program.go('/app/trouble');
  await page.getByText('The last block still stands').waitFor();
  await page.getByText('A link that would', { exact: true }).click();
  await page.getByText('Another link that would').click();
  // The test takes a global named "hit" as the sign that a script from the content has run. The
  // two clicks before give links their chance to do so.
  expect(await page.evaluate(() => 'hit' in window)).toBe(false);
  expect(await page.locator('main :is([onclick], [onerror], script)').count()).toBe(0);
  // Ignores the browser's own messages about missing pictures and blocked event handlers.
  const notes = /^(Failed to load resource|Executing inline event handler violates)/;
  expect(errors.filter((error) => !notes.test(error))).toEqual([]);
});

test('shows the pages of a theme on the product, and starts a project with that theme', async () => {
  const { page } = program;
  await page.setViewportSize({ width: 1440, height: 900 });
  await program.go('/app/preise');
  await page.getByRole('button', { name: 'Hochzeit' }).click();
  // Another block of the page may choose a product, which doesn't change the category of the themes.
  await program.go('/app/preise?product=PB-A4L-HC');
  await page.getByRole('button', { name: 'Amore' }).click();
  const dialog = page.getByRole('dialog');
  await expect.poll(() => dialog.locator('.stage img').first().getAttribute('src')).toContain('/idpages/amore');
  await expect.poll(() => dialog.locator('.price-now').textContent()).toBe('28,95 €');
  // Another cover is another product. The price changes at once, and the project below must start
  // with the softcover code ending in SC.
  await dialog.getByLabel('Einband').selectOption('Softcover');
  await expect.poll(() => dialog.locator('.price-now').textContent()).toBe('14,95 €');
  await dialog.getByRole('button', { name: 'Fotobuch gestalten' }).click();
  await page.locator('section', { hasText: 'Profi' }).getByRole('button').click();
  // The product comes from the dialog, PB-A5L-SC, and not from the address of the page, which
  // named PB-A4L-HC.
  await expect.poll(() => page.url()).toMatch(/#\/pro\/PB-A5L-SC\/.*themeId=103/);
});
