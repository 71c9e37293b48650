/*
 * Compares two pairs of paint times: the running home page against a still page with its pictures,
 * and a whole program start against a browser opening that same still page. The still page is
 * built once from the loaded home page and served from a local port, so that server has to stay
 * open until the last round is over. Both sides of a pair take turns within each round, and the
 * medians become the figures.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright';
import { chromium } from 'playwright';
import { startProgram } from '../e2e/harness';
import { findChromium } from '../host/chromium/find-chromium.mjs';
import { largestPaint } from './largest-paint';
import { median } from './median';
import type { Figure } from './run';
import { browserStarts, programStarts } from './whole-start';

const rounds = 9;
const size = { width: 1440, height: 900 };

/** Measures how soon the home page paints its largest part, compared with a page that only has its pictures. */
export default async function start(): Promise<Figure[]> {
  const program = await startProgram({ size });
  // The pictures are read only after the network is quiet, because `currentSrc` is empty until the
  // browser has picked a source.
  await program.page.waitForLoadState('networkidle');
  const html = await picturesOf(program.page);
  const server = createServer((_request, reply) => reply.setHeader('content-type', 'text/html').end(html));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const still = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  const [ours, limit, whole, alone]: number[][] = [[], [], [], []];
  try {
    for (let round = 0; round < rounds; round++) {
      await program.restart();
      ours!.push(await largestPaint(program.page));
      // A new browser for each round starts with an empty cache, so no round profits from pictures
      // loaded earlier.
      const browser = await chromium.launch({ executablePath: findChromium() });
      const page = await browser.newPage({ viewport: size });
      await page.goto(still);
      limit!.push(await largestPaint(page));
      await browser.close();
    }
    for (let round = 0; round < 5; round++) {
      whole!.push(await programStarts());
      alone!.push(await browserStarts(still));
    }
  } finally {
    server.close();
    await program.close();
  }
  return [
    { name: 'home page', ours: median(ours!), limit: median(limit!), atMost: 2 },
    { name: 'program', ours: median(whole!), limit: median(alone!), atMost: 3.5 },
  ];
}

/** Returns the HTML of a page with the same pictures in the same places. */
const picturesOf = (page: Page): Promise<string> =>
  page.evaluate(() => {
    const pictures = [...document.images].map((image) => {
      const { left, top, width, height } = image.getBoundingClientRect();
      const place = `position:absolute;left:${left}px;top:${top}px;width:${width}px;height:${height}px;object-fit:cover`;
      // Keeping `loading` means that lazy pictures stay lazy in the still page too.
      return `<img src="${image.currentSrc}" loading="${image.loading}" style="${place}">`;
    });
    return `<!doctype html><title>Pictures</title>${pictures.join('')}`;
  });
