import { linkSync, mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { build } from '../tools/build';
import { processMemory } from './memory';
import type { Figure } from './run';

const rounds = 12;
const aDay = 20;

interface Measured {
  readonly frameMs: number;
  readonly bytes: number;
}

/** How the photo picker scrolls, and what it takes, with 10,000 photos in the library against 200. */
export default async function library(): Promise<Figure[]> {
  build();
  const [few, many] = [await measure(200), await measure(10_000)];
  return [
    { name: 'scroll', ours: many.frameMs, limit: few.frameMs, atMost: 1.2 },
    { name: 'memory', ours: many.bytes, limit: few.bytes, atMost: 1.5 },
  ];
}

async function measure(photos: number): Promise<Measured> {
  const program = await startProgram({ shop: { demo: true } });
  try {
    const email = 'felix@example.com';
    await signInAs(program, email);
    fillLibrary(program, email, photos);
    const { page } = program;
    await program.go(`/pro/PB-A4L-HC/${crypto.randomUUID()}`);
    await page.getByRole('dialog').getByText('MyPhotos', { exact: true }).click();
    await page.locator('app-photo-picker app-photo-tile img').first().waitFor();
    const frames: number[] = [];
    // The first round waits for pictures that the shop makes.
    for (let round = 0; round <= rounds; round++) {
      const longest = await scroll(program);
      if (round) frames.push(longest);
    }
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('HeapProfiler.collectGarbage');
    // What else the machine does can only make a frame longer.
    return { frameMs: Math.min(...frames), bytes: processMemory() };
  } finally {
    await program.close();
  }
}

/** Photos of the demo customer under other names, twenty a day. */
function fillLibrary({ shop }: Program, email: string, count: number): void {
  const { database, files } = shop;
  const { id } = database.get<{ id: number }>('select id from users where email = ?', email)!;
  const albums = join(files.folder, 'el-normal');
  const [album] = readdirSync(albums) as [string];
  const pictures = readdirSync(join(albums, album)).slice(0, 12);
  mkdirSync(join(albums, 'bench'));
  database.transaction(() => {
    for (let index = 0; index < count; index++) {
      const image = `PHOTO_${index}.jpg`;
      linkSync(join(albums, album, pictures[index % pictures.length]!), join(albums, 'bench', image));
      const day = new Date(Date.UTC(2026, 0, 1) - Math.floor(index / aDay) * 86_400_000).toISOString().slice(0, 10);
      const time = `${day} 12:00:00`;
      const photo = { userId: id, album: 'bench', image, imageName: `IMG_${index}.jpg`, imageType: 'PHOTO' };
      database.insert('photos', {
        ...photo,
        width: 1600,
        height: 1200,
        taken: time,
        imported: time,
        added: `${day}T12`,
      });
    }
  });
}

/** The longest frame while the list moves on; it begins at the top again each time. */
const scroll = ({ page }: Program): Promise<number> =>
  page.locator('app-photo-picker app-photo-grid').evaluate(async (grid) => {
    grid.scrollTop = 0;
    await new Promise((resolve) => setTimeout(resolve, 500));
    let longest = 0;
    let last = performance.now();
    for (let frame = 0; frame < 90; frame++) {
      grid.scrollTop += 15;
      await new Promise(requestAnimationFrame);
      const now = performance.now();
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
