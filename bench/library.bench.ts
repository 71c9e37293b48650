import { startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { fillLibrary, longestFrame } from './library-measures';
import { processMemory } from './memory';
import type { Figure } from './run';

const rounds = 12;

interface Measured {
  readonly frameMs: number;
  readonly bytes: number;
}

/** Measures scrolling and memory use of the photo picker with 10,000 photos in the library, compared with 200. */
export default async function library(): Promise<Figure[]> {
  const [few, many] = [await measure(200), await measure(10_000)];
  return [
    { name: 'scroll', ours: many.frameMs, limit: few.frameMs, atMost: 1.2 },
    { name: 'memory', ours: many.bytes, limit: few.bytes, atMost: 1.5, unit: 'bytes' },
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
    await page.getByRole('dialog').getByText('Meine Fotos', { exact: true }).click();
    await page.locator('app-photo-picker app-photo-tile img').first().waitFor();
    const frames: number[] = [];
    // The first round doesn't count, because the shop is still creating pictures.
    for (let round = 0; round <= rounds; round++) {
      const longest = await longestFrame(page.locator('app-photo-picker app-photo-grid'));
      if (round) frames.push(longest);
    }
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('HeapProfiler.collectGarbage');
    // Takes the minimum, because other programs on the machine can only make frames longer.
    return { frameMs: Math.min(...frames), bytes: processMemory() };
  } finally {
    await program.close();
  }
}
