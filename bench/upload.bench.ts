/*
 * Times how long the editor takes to upload 300 photos, against bare requests sent from a page of
 * the same program. Both sides use the same files from a temporary folder and the same signed-in
 * shop, which answers with a set delay. Each round sends the bare requests first and then uses the
 * editor, and the shortest time of each side counts.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import type { Figure } from './run';

const photos = 300;
const rounds = 3;

/**
 * Measures the time from choosing photos until the shop has them, compared with plain requests of the same size, three
 * at a time.
 */
export default async function upload(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'photos-'));
  const program = await startProgram({ shop: { demo: true, delayMs: 50 } });
  try {
    const files = await makePhotos(folder);
    const token = await signInAs(program);
    const ours: number[] = [];
    const limit: number[] = [];
    for (let round = 0; round < rounds; round++) {
      // Restarts the program, because the previous editor would ask about unsaved changes.
      if (round) await program.restart();
      // The bare requests come first, while no editor with unsaved changes is open in this round.
      limit.push(await sendBare(program, files, token));
      ours.push(await uploadInEditor(program, files));
    }
    return [{ name: `${photos} photos`, ours: Math.min(...ours), limit: Math.min(...limit), atMost: 1.2 }];
  } finally {
    await program.close();
    rmSync(folder, { recursive: true });
  }
}

/** Creates photos with some detail, in the size in which phones share them. */
async function makePhotos(folder: string): Promise<string[]> {
  const noise = { type: 'gaussian', mean: 128, sigma: 12 } as const;
  const picture = sharp({ create: { width: 1600, height: 1200, channels: 3, background: '#000', noise } });
  const bytes = await picture.jpeg({ quality: 70 }).toBuffer();
  // All files hold the same bytes and differ only in name, from IMG_1000.jpg to IMG_1299.jpg.
  const files = Array.from({ length: photos }, (_, index) => join(folder, `IMG_${1000 + index}.jpg`));
  await Promise.all(files.map((file) => writeFile(file, bytes)));
  return files;
}

/**
 * Sets up the clock inside the page before the files are chosen, so the time needed to hand them
 * over from the test isn't counted.
 */
async function uploadInEditor(program: Program, files: string[]): Promise<number> {
  const { page } = program;
  await program.go(`/pro/PB-A4L-HC/${crypto.randomUUID()}`);
  const chooser = page.locator('app-photos-panel input[type=file]');
  await chooser.waitFor({ state: 'attached' });
  await page.evaluate(() => {
    // Capturing on the window sets the mark before the handlers of the input itself run.
    addEventListener('change', () => performance.mark('chosen'), { capture: true, once: true });
    const end = new Promise<number>((resolve) => {
      let hasBegun = false;
      new MutationObserver((_, observer) => {
        const isUploading = document.querySelector('app-photos-panel app-upload-strip') !== null;
        // The upload strip is missing before the upload as well as after it, so its absence counts
        // only once it has been seen.
        if (hasBegun && !isUploading) {
          observer.disconnect();
          resolve(performance.now() - performance.getEntriesByName('chosen').at(-1)!.startTime);
        }
        hasBegun ||= isUploading;
      }).observe(document.body, { childList: true, subtree: true });
    });
    // The promise is kept on the window instead of being returned, because `evaluate` would wait
    // for it and the files would never be chosen.
    Object.assign(window, { end });
  });
  await chooser.setInputFiles(files);
  return page.evaluate(() => (window as unknown as { end: Promise<number> }).end);
}

/**
 * Sends the files from the browser with three loops that share one list, and returns the time
 * until the last reply is read.
 */
async function sendBare(program: Program, files: string[], token: string): Promise<number> {
  const { page, shop } = program;
  await program.go('/');
  await page.evaluate(() =>
    document.body.append(Object.assign(document.createElement('input'), { type: 'file', id: 'bare', multiple: true })),
  );
  await page.locator('#bare').setInputFiles(files);
  return page.evaluate(
    async ([address, authorization]) => {
      const waiting = [...document.querySelector<HTMLInputElement>('#bare')!.files!];
      const album = crypto.randomUUID();
      const start = performance.now();
      const lines = Array.from({ length: 3 }, async () => {
        // `shift` takes a file without a pause in between, so no two loops get the same one. A
        // loop ends when the list is empty.
        for (let file = waiting.shift(); file; file = waiting.shift()) {
          const body = new FormData();
          body.append('Album', album);
          body.append('imageName', crypto.randomUUID());
          body.append('originalName', file.name);
          body.append('sendimage', file);
          const reply = await fetch(address!, { method: 'POST', headers: { authorization: authorization! }, body });
          // A refused photo ends the whole measurement with an error, since quick refusals would
          // otherwise pass as a fast upload.
          if (!((await reply.json()) as { success: boolean }).success) throw new Error('The shop refused a photo.');
        }
      });
      await Promise.all(lines);
      const time = performance.now() - start;
      document.querySelector('#bare')!.remove();
      return time;
    },
    [`${shop.url}/backend/service/app/album/imageupload`, token],
  );
}
