/*
 * Bundles the measuring script in memory and serves it with an empty page and pictures that are
 * drawn on request. `serveStage` returns the address that `onStage` opens in a new browser, where
 * the given function can call the measurements. The caller has to close the server, which
 * otherwise keeps the process running.
 */
import { build } from 'esbuild';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import sharp from 'sharp';
import { findChromium } from '../host/chromium/find-chromium.mjs';

/**
 * Serves only the stage, with generated pictures for all addresses. Run `tsx bench/stage-server.ts` to try it in a
 * browser.
 */
export async function serveStage() {
  // Happens once at the start, so changed sources only take effect after a restart.
  const bundle = await build({
    entryPoints: [join(import.meta.dirname, 'stage-measures.ts')],
    bundle: true,
    write: false,
    format: 'esm',
    target: 'es2022',
    sourcemap: 'inline',
    logLevel: 'error',
    tsconfigRaw: { compilerOptions: { experimentalDecorators: true, useDefineForClassFields: false } },
  });
  const script = bundle.outputFiles[0]!.text;
  // Holds promises rather than finished pictures, so simultaneous requests for the same picture
  // share one drawing.
  const made = new Map<string, Promise<Buffer>>();
  const server = createServer((request, response) => {
    // Browsers only provide a precise clock to pages that are isolated from other origins.
    response.setHeader('Cross-Origin-Opener-Policy', 'same-origin');
    // Isolation needs both headers. The script and the pictures still load, because they come from
    // the same origin.
    response.setHeader('Cross-Origin-Embedder-Policy', 'require-corp');
    const path = new URL(request.url!, 'http://x').pathname;
    if (path === '/') {
      const page =
        '<!doctype html><meta charset="utf-8"><body style="margin:0;background:#e8e8e8"><script type="module" src="/stage.js"></script>';
      response.setHeader('content-type', 'text/html').end(page);
    } else if (path === '/stage.js') response.setHeader('content-type', 'text/javascript').end(script);
    else {
      // Takes the width before the "x" and the last part of the path. Addresses that don't match
      // leave both undefined and get a 404, like the pictures named "broken".
      const [, tier, name] = /^\/resizer\/fit-in\/(\d+)x.*\/([^/]+)$/.exec(path) ?? [];
      if (!tier || !name || name.startsWith('broken')) return void response.writeHead(404).end();
      // Limits the photos to twelve per width: `17.jpg` at width 400 becomes `400/5`. Names
      // without a number, such as `small.jpg`, give NaN and therefore 0.
      const key = name.endsWith('png') ? `${tier}/${name}` : `${tier}/${Number.parseInt(name, 10) % 12 || 0}`;
      if (!made.has(key)) made.set(key, picture(Number(tier), key.split('/')[1]!));
      void made
        .get(key)!
        .then((data) =>
          response.setHeader('content-type', name.endsWith('png') ? 'image/png' : 'image/jpeg').end(data),
        );
    }
  });
  // Port 0 lets the system choose a free one, which is only known once the server is listening.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return { address: `http://127.0.0.1:${port}/`, close: () => server.close() };
}

/** Starts a new browser for each measurement, so that the previous one can't affect it. */
export async function onStage<Result>(address: string, measure: (page: Page) => Promise<Result>): Promise<Result> {
  // The first makes the page's memory figures exact, the second gives it a `gc` function.
  const args = ['--enable-precise-memory-info', '--js-flags=--expose-gc'];
  const browser = await chromium.launch({ executablePath: findChromium(), args });
  try {
    const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    // The hash keeps the demo from starting, whose drawing in each frame would disturb the times.
    await page.goto(`${address}#empty`);
    await page.waitForFunction(() => 'measures' in window);
    // Without `await`, the browser would close while the measurement is still running.
    return await measure(page);
  } finally {
    await browser.close();
  }
}

/** Creates a picture with some detail. If `kind` ends with "png", it is a mask or frame. */
function picture(width: number, kind: string): Promise<Buffer> {
  // Keeps the 4:3 shape that the demo photos assume.
  const height = Math.round(width * 0.75);
  const drawing = (content: string) =>
    sharp(
      Buffer.from(
        `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 750" width="${width}" height="${height}">${content}</svg>`,
      ),
    );
  // Has to come before the test for "png", which `frame.png` would also pass and so become a mask.
  if (kind.startsWith('frame')) {
    return drawing('<rect x="30" y="30" width="940" height="690" fill="none" stroke="#7a5230" stroke-width="60"/>')
      .png()
      .toBuffer();
  }
  if (kind.endsWith('png')) return drawing('<ellipse cx="500" cy="375" rx="500" ry="375"/>').png().toBuffer();
  // Numbers from 0 to 11 give hues 30 degrees apart: picture 5 runs from 150 to 240.
  const hue = Number(kind) * 30;
  // Scatters the dots by remainders instead of at random, so a picture is the same in every run.
  // Dot 1 lies at 919, 479.
  const dots = Array.from(
    { length: 300 },
    (_, index) =>
      `<circle cx="${(index * 7919) % 1000}" cy="${(index * 104729) % 750}" r="25" fill="hsl(${(index * 37) % 360} 50% 50%)" opacity=".5"/>`,
  );
  const sky = `<linearGradient id="s" x2="1" y2="1"><stop stop-color="hsl(${hue} 70% 50%)"/><stop offset="1" stop-color="hsl(${hue + 90} 60% 70%)"/></linearGradient><rect width="1000" height="750" fill="url(#s)"/>`;
  return drawing(`${sky}${dots.join('')}<path d="M60 120 L120 40 L180 120Z" fill="#fff"/>`)
    .jpeg({ quality: 85 })
    .toBuffer();
}

// Importing the module doesn't start a server, only running it directly does.
if (process.argv[1] === import.meta.filename) console.log(`Try the stage at ${(await serveStage()).address}`);
