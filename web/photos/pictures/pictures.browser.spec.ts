/*
 * Checks in a real browser how picture addresses are built, and how `Pictures` shares, frees,
 * filters and retries what it loads. Pictures are data addresses, so nothing depends on a server.
 */
import { expect, test } from 'vitest';
import { pictureAddress, type PictureSource } from './addresses';
import { averageColour } from './picture-colour';
import { Pictures } from './pictures';

const folders = {
  RESOURCE_URL_AMAZON: 'store/',
  RESOURCE_URL_AMAZON_LAMDA: 'resizer/',
  RESOURCE_CONTAINER: '',
  PROJECT_NORMAL: 'photos/',
  oemCode: 'QY-AT',
};

// Requested sizes become steps: 850 pixels gives 1000 for a photo but 1200 for a background, and
// 4001 gives 4000.
test.each<[PictureSource, number, string]>([
  [{ kind: 'photo', name: 'a b.jpg', albumCode: '7' }, 850, 'resizer/fit-in/1000x1000/photos/7/a%20b.jpg'],
  [{ kind: 'photo', name: 'a.jpg', albumCode: '7' }, 4001, 'resizer/fit-in/4000x4000/photos/7/a.jpg'],
  [{ kind: 'photo', name: 'a.jpg', albumCode: '7', localUrl: 'blob:1' }, 850, 'blob:1'],
  [{ kind: 'background', name: 'sky.jpg' }, 850, 'resizer/fit-in/1200x1200/backgrounds/thumb/1500/sky.jpg'],
  [{ kind: 'ornament', name: 'star.png' }, 9, 'resizer/fit-in/200x200/ornaments/thumb/1500/star.png'],
  [{ kind: 'preview', name: 'cut.svg' }, 9, 'store/QY-AT/preview/cut.svg'],
])('loads %j at %i pixels from %s', (source, pixels, address) => {
  expect(pictureAddress(source, pixels, folders)).toBe(address);
});

/** A picture of 100 by 100 pixels, which takes 40,000 bytes. */
const picture = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><rect width="100" height="100" fill="${colour}"/></svg>`)}`;
/**
 * Trimming runs in a timer after a load, so a test must wait before it sees the effect.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 20));

test('shares pictures, and removes the longest unused ones first, except those on screen', async () => {
  // The limit fits two pictures of 40,000 bytes, but not three. Freeing one leaves 80,000, which
  // ends the trimming.
  const pictures = new Pictures(folders, 100_000);
  const shown = await pictures.load(picture('red'));
  pictures.hold(() => [{ drawables: [shown] }]);
  expect(pictures.load(picture('red'))).toBe(pictures.load(picture('red')));
  const unused = await pictures.load(picture('green'));
  await pictures.load(picture('blue'));
  await settled();
  // Red is the least recently used one, but is skipped because it is held, so green goes instead.
  expect([pictures.peek(picture('red')), pictures.peek(picture('green'))]).toEqual([shown, undefined]);
  // The pixels of the unused picture are freed at once.
  expect([shown.width, unused.width]).toEqual([100, 0]);
});

test('does not remember a failure', async () => {
  const pictures = new Pictures(folders);
  await expect(pictures.load('data:image/png;base64,AAAA')).rejects.toThrow();
  // The cache attaches its own handler to the request first, so the entry is gone by the time the
  // rejection arrives here.
  expect(pictures.peek('data:image/png;base64,AAAA')).toBeUndefined();
  await expect(pictures.load('data:image/png;base64,AAAA')).rejects.toThrow();
});

test('filters a copy of the picture', async () => {
  const pictures = new Pictures(folders);
  // Filtered pictures are canvases, hence the cast. They have their own cache key, and the plain
  // picture stays red.
  const grey = (await pictures.load(picture('red'), [
    { type: 'Grayscale' },
    { type: 'Blur', value: 0.1 },
  ])) as HTMLCanvasElement;
  const [red, green, blue] = grey.getContext('2d')!.getImageData(50, 50, 1, 1).data;
  expect([red === green, green === blue]).toEqual([true, true]);
  expect(await pictures.load(picture('red'))).not.toBe(grey);
});

test('blurs a picture up to its edges', async () => {
  const stripes = `<rect width="100" height="100"/><path d="M0 2h100M0 6h100" stroke="#fff" stroke-width="2"/>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100">${stripes}</svg>`;
  const blurred = await new Pictures(folders).load(`data:image/svg+xml,${encodeURIComponent(svg)}`, [
    { type: 'Blur', value: 1 },
  ]);
  // Before the blur, rows 0 and 3 are black and rows 1 and 2 white. The radius is 5 pixels, 0.05
  // of the side. Without the mirrored rim, the blurred layer would be translucent here and the
  // stripes drawn beneath it would show through.
  const { data } = (blurred as HTMLCanvasElement).getContext('2d')!.getImageData(50, 0, 1, 4);
  const rows = [0, 1, 2, 3].map((row) => data[4 * row]!);
  expect(Math.max(...rows) - Math.min(...rows)).toBeLessThan(20);
});

test('finds the average colour of a picture', async () => {
  const pictures = new Pictures(folders);
  expect(await averageColour(pictures, { kind: 'photo', name: '', localUrl: picture('#102030') })).toBe('#102030');
  // A picture that can't be decoded gives undefined instead of a rejection.
  expect(
    await averageColour(pictures, { kind: 'photo', name: '', localUrl: 'data:image/png;base64,AAAA' }),
  ).toBeUndefined();
});
