import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { longBook, storeBook } from './long-book';
import { median } from './median';
import type { Figure } from './run';

const rounds = 7;
/** Delay of each answer of the shop. */
const delayMs = 200;

/**
 * Measures how soon the first spread of a long book can be edited, compared with the longest chain of dependent
 * requests. The chain has two requests, because the pictures of a page are only known from its document.
 */
export default async function open(): Promise<Figure[]> {
  const program = await startProgram({ shop: { demo: true, delayMs } });
  const ours: Record<string, number[]> = { 'first spread': [], 'first spread, simple editor': [] };
  const limit: number[] = [];
  try {
    const { page } = program;
    await page.locator('main h1').first().waitFor();
    const token = await signInAs(program);
    const albumCode = crypto.randomUUID();
    const picture = await storeBook(program, albumCode, token);
    const routes = [`/pro/${longBook}/${albumCode}`, `/editor?productCode=${longBook}&albumCode=${albumCode}`];
    for (let round = 0; round < rounds; round++) {
      for (const [index, times] of Object.values(ours).entries()) {
        await program.go('/');
        await page.locator('main h1').first().waitFor();
        await page.waitForLoadState('networkidle');
        limit.push(await chain(program, albumCode, token, picture));
        times.push(await timeToSpread(program, routes[index]!));
      }
    }
  } finally {
    await program.close();
  }
  return Object.entries(ours).map(([name, times]) => ({
    name,
    ours: median(times),
    limit: median(limit),
    atMost: 1.5,
  }));
}

/** Returns the time for loading the document and then one of its pictures. */
const chain = ({ page, shop }: Program, albumCode: string, token: string, picture: string): Promise<number> =>
  page.evaluate(
    async ({ url, body, authorization, address }) => {
      const start = performance.now();
      const headers = { 'Content-Type': 'application/json', Authorization: authorization };
      await (await fetch(url, { method: 'POST', headers, body })).text();
      await (await fetch(address, { cache: 'no-store' })).blob();
      return performance.now() - start;
    },
    {
      url: `${shop.url}/backend/service/app/album/projectxml`,
      body: JSON.stringify({ application: 'ONL v 1.0.0', data: { albumCode, oemCode: 'VLK-DE' } }),
      authorization: token,
      address: picture,
    },
  );

/** Returns the time from the click until the page thumbnails start to load, which wait for the first spread. */
const timeToSpread = ({ page }: Program, route: string): Promise<number> =>
  page.evaluate(async (hash) => {
    const start = performance.now();
    location.hash = hash;
    while (!document.querySelector('.ed-strip canvas')) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  }, route);
