/*
 * Checks what happens to chosen photos on their way to the shop: collecting dropped files, telling
 * formats by their bytes, reading sizes, dates and tags, noticing cut-off files, and choosing
 * upload sizes and names. No real pictures are needed, because the files are built from the few
 * bytes that matter to each function, and folder entries and loaded records are plain objects. The
 * tests share helpers but no changing state, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest';
import type { ProjectPhoto } from '#web/api/records/photos';
import { testPhoto } from '#web/document/testing';
import { withTags } from '../photo-records';
import { droppedFiles } from './chosen-files';
import { dateInNotes, hasOwnDate, readPhotoDate } from './photo-date';
import { storedName, withoutSidecars } from './photo-files';
import { withActualType, photoKindOf } from './photo-kind';
import { tagsOfPhoto } from './photo-tags';
import { headOf, heicSize, jpegFrame } from './picture-head';
import { listUnreadable } from './tell-unreadable';
import { getUploadSize, printBoxFor } from './upload-size';
import { isWholeHeic, isWholeJpeg } from './whole-file';

// Only known picture extensions are replaced: ".HIF" gives way to ".heic", while ".2025" stays and
// gets ".jpg" after it. AVIF is refused although its container resembles HEIC.
it.each([
  ['IMG_1.HEIC', 'ÿØÿà', 'IMG_1.jpg', 'image/jpeg'],
  ['Ferien 3.7.2025', 'ÿØÿá', 'Ferien 3.7.2025.jpg', 'image/jpeg'],
  ['a.jpeg', 'ÿØÿá', 'a.jpeg', 'image/jpeg'],
  ['c.HIF', '\0\0\0\x18ftypheix', 'c.heic', 'image/heic'],
  ['d.jpg', '\x89PNG\r\n', 'd.png', 'image/png'],
  ['e.heic', '\0\0\0\x1cftypmif1\0\0\0\0mif1avif', undefined, undefined],
  ['f.jpg', 'letter', undefined, undefined],
])('%s with the first bytes %j becomes %s', (name, start, fittingName, type) => {
  // Turns each letter into one byte, so "ÿ" becomes 0xff. TextEncoder would write two bytes for it
  // and spoil the signatures.
  const bytes = Uint8Array.from(start, (letter) => letter.charCodeAt(0));
  const kind = photoKindOf(bytes.buffer);
  const file = kind && withActualType(new File([bytes], name), kind);
  expect([file?.name, file?.type]).toEqual([fittingName, type]);
});

it.each([
  ['Ferien.JPG', 'PHOTO_x.JPG'],
  ['IMG_1.HEIC', 'PHOTO_x.jpeg'],
  ['a.b.jpeg', 'PHOTO_x.jpeg'],
  ['scan', 'PHOTO_x.jpg'],
])('%s is stored as %s', (name, expected) => expect(storedName('x', name)).toBe(expected));

it("takes the photos of a dropped folder, even if parts of it can't be read", async () => {
  const fails = (_: unknown, fail: (problem: Error) => void) => fail(new Error('locked'));
  const file = (name: string, read: unknown = (take: (file: File) => void) => take(new File(['x'], name))) => ({
    name,
    file: read,
  });
  const folder = (name: string, ...inside: object[]) => ({
    name,
    isDirectory: true,
    // Hands out one entry per call and then an empty list, as directory readers deliver folders in
    // portions. Code that reads only once would miss files. Splicing uses up the entries, so a
    // folder can be read only once.
    createReader: () => ({ readEntries: (take: (some: object[]) => void) => take(inside.splice(0, 1)) }),
  });
  const locked = { ...folder('private'), createReader: () => ({ readEntries: fails }) };
  // The names are chosen so that sorting as text would put 10.jpg before 8.jpg; the expected order
  // is numeric. The hidden file .db must not appear at all.
  const card = folder('DCIM', folder('100', file('10.jpg'), file('9.jpg'), file('8.jpg', fails)), locked, file('.db'));
  const items = [{ webkitGetAsEntry: () => card }];
  const dropped = await droppedFiles({ items } as unknown as DataTransfer);
  // Unreadable entries come as empty files, which are later reported by name.
  expect(dropped.map(({ name, size }) => [name, size])).toEqual([
    ['8.jpg', 0],
    ['9.jpg', 1],
    ['10.jpg', 1],
    ['private', 0],
  ]);
});

describe('size of uploaded photos', () => {
  // At 300 dpi, 30 × 21 cm is about 3543 × 2480 pixels. A photo of 6000 × 4000 needs the factor
  // 0.62 to cover the height, which gives 3720 × 2480. One of 3000 × 2600 is high enough but too
  // narrow, so covering the box would mean enlarging it, and it stays as it is.
  const common = { width: 30, height: 21, dpi: 300 };
  it.each([
    ['scales a photo to cover the box', [6000, 4000], common, [3720, 2480]],
    ['turns the box for a portrait photo', [4000, 6000], common, [2480, 3720]],
    [
      'keeps the original size for wall pictures',
      [6000, 4000],
      printBoxFor({ width: 60, height: 40, outputDpi: 150, settings: { isUploadOriginal: true } }),
      [6000, 4000],
    ],
    ['keeps a smaller photo as it is', [1000, 800], common, [1000, 800]],
    ['keeps a photo as high as the box but narrower', [3000, 2600], common, [3000, 2600]],
  ])('%s', (_, [width, height], box, expected) => {
    const size = getUploadSize({ width: width!, height: height! }, box);
    expect([size.width, size.height]).toEqual(expected);
  });

  // The fraction of 150.5 dpi is dropped, not rounded up to 151. A resolution of 0 can't give a
  // usable box, so the common one applies.
  it.each([
    ['uses the common size without a product', undefined, common],
    ['uses the common size for a small card', { width: 15, height: 10, outputDpi: 300, settings: {} }, common],
    [
      'uses the size of a poster',
      { width: 60, height: 90, outputDpi: 150.5, settings: {} },
      { width: 60, height: 90, dpi: 150 },
    ],
    ['uses the common size without a resolution', { width: 20, height: 20, outputDpi: 0, settings: {} }, common],
  ])('%s', (_, product, expected) => expect(printBoxFor(product)).toEqual(expected));
});

// A year in third place means that the day comes first, so 04/07/2021 is 4 July. Missing times and
// seconds become zeros, but a year of zeros makes the date invalid.
it.each([
  ['2021:07:04 10:11:12', '2021-07-04 10:11:12'],
  ['04/07/2021 10:11', '2021-07-04 10:11:00'],
  ['2021-7-4', '2021-07-04 00:00:00'],
  ['0000:00:00 00:00:00', undefined],
  ['yesterday', undefined],
  [undefined, undefined],
])('reads the date %s', (text, expected) => expect(readPhotoDate(text)).toBe(expected));

// Offsets such as +0200 are cut off, not applied, so the results don't depend on the time zone of
// the computer running the test. The second case also shows that DateCreated wins over CreateDate.
it.each([
  [{ DateCreated: '19870504', TimeCreated: '101112+0200' }, '1987-05-04 10:11:12'],
  [{ DateCreated: '1987-05-04T10:11:12+09:00', CreateDate: '2020-01-01' }, '1987-05-04 10:11:12'],
  [{ CreateDate: '1987-05' }, '1987-05-01 00:00:00'],
  [{}, undefined],
])('reads the date in notes of photo programs: %o', (notes, expected) => expect(dateInNotes(notes)).toBe(expected));

describe('reading the bytes of a photo', () => {
  const file = (...bytes: (number | number[])[]) => new Blob([new Uint8Array(bytes.flat())]);
  const pixelsOf = async (photo: Blob) => jpegFrame(photo, await headOf(photo));
  // Splits a number into two bytes with the higher one first, as JPEG and HEIC store them: 600
  // becomes 2, 88.
  const u16 = (value: number) => [value >> 8, value & 255];
  // A progressive frame (C2) whose length of 17 counts itself but not the marker. The height of
  // 400 comes before the width of 600.
  const frame = [0xff, 0xc2, ...u16(17), 8, ...u16(400), ...u16(600), 3, ...Array<number>(9).fill(0)];
  const text = (value: string) => [...new TextEncoder().encode(value)];
  // After the name come four bytes of version and flags, then width and height with 32 bits each.
  // The upper halves are fixed at zero, so sides must stay below 65536.
  const ispe = (width: number, height: number) => [
    ...text('ispe'),
    0,
    0,
    0,
    0,
    0,
    0,
    ...u16(width),
    0,
    0,
    ...u16(height),
  ];

  // Each preview segment takes 65537 bytes, so three of them push the frame beyond the 128 KB of
  // the first read and force another one.
  it.each([
    ['after a preview larger than the first part', [[0xff, 0xe1, ...u16(65535), ...Array<number>(65533).fill(0)], 3]],
    ['after bytes that belong to no part', [[...text('hello'), 0xff, 0], 1]],
    ['after a table', [[0xff, 0xc4, ...u16(4), 0, 0], 1]],
  ] as [string, [number[], number]][])('finds the size of a JPEG %s', async (_, [segment, times]) => {
    const before = Array.from({ length: times }, () => segment).flat();
    expect(await pixelsOf(file([0xff, 0xd8], before, frame))).toEqual({
      width: 600,
      height: 400,
      components: 3,
      isProgressive: true,
      at: 2 + before.length,
    });
  });

  it('finds the size of a turned HEIC among its previews', async () => {
    const brand = [0, 0, 0, 16, ...text('ftypheic'), 0, 0, 0, 0];
    // The largest image is neither first nor last, so the choice can't depend on position. The odd
    // rotation value 3 means a quarter turn, which swaps width and height.
    const photo = file(brand, ispe(160, 120), ispe(4032, 3024), [...text('irot'), 3], ispe(512, 512));
    expect(heicSize(await headOf(photo))).toEqual({ width: 3024, height: 4032 });
  });

  it.each([
    ['a whole JPEG', true, [0xff, 0xda, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0, 7, 0xff, 0xd9]],
    ['a JPEG with a video at its end', true, [0xff, 0xda, 0, 0, 0, 0, 0, 0, 0, 0, 7, 0xff, 0xd9, 1, 2]],
    ['a JPEG cut off after its preview', false, [0xff, 0xda, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0, 7]],
  ])('%s is complete: %s', async (_, expected, picture) => {
    // The metadata holds an end marker (FF D9) of its own, like an embedded preview. It must not
    // count as the end of the picture, or the cut-off file would pass as whole.
    const photo = file([0xff, 0xd8], [0xff, 0xe1, ...u16(4), 0xff, 0xd9], frame, picture);
    expect(await isWholeJpeg(photo, await headOf(photo))).toBe(expected);
  });

  it('recognises a HEIC that was cut off', async () => {
    const photo = file([0, 0, 0, 8, ...text('ftyp')], [0, 0, 0, 12, ...text('mdat'), 1, 2, 3, 4]);
    expect(await isWholeHeic(photo)).toBe(true);
    // The parts take 8 and 12 bytes. Cutting at 18 leaves the second one two bytes short of its
    // stated length.
    expect(await isWholeHeic(photo.slice(0, 18))).toBe(false);
  });

  it('treats a HEIC with broken parts as damaged, and stops looking for its tags', async () => {
    const start = [0, 0, 0, 20, ...text('ftypheic'), 0, 0, 0, 0, ...text('heic')];
    // Length 1 announces a 64-bit length, which is zero here. A loop that moved on by this length
    // would never advance.
    const longOfNothing = file(start, [0, 0, 0, 1, ...text('free'), 0, 0, 0, 0, 0, 0, 0, 0]);
    expect(await isWholeHeic(longOfNothing)).toBe(false);
    // Length 0 stands for a part that reaches to the end of the file. The tags are found by
    // searching bytes instead of following lengths, so the search ends with the file.
    const endless = new File([file(start, [0, 0, 0, 0, ...text('free')])], 'a.heic');
    expect(await tagsOfPhoto(endless, await headOf(endless), 'heic')).toBeUndefined();
  });

  it('finds nothing in damaged or other files', async () => {
    // In turn: no bytes, a start marker alone, a frame that breaks off before its size is
    // complete, and text without any signature.
    const damaged = [file(), file([0xff, 0xd8]), file([0xff, 0xd8], frame.slice(0, 6)), file(text('PNG is no photo'))];
    expect(await Promise.all(damaged.map(pixelsOf))).toEqual(damaged.map(() => undefined));
    expect(heicSize(await headOf(damaged[3]!))).toBeUndefined();
  });
});

it('knows that a photo from the library only has the date of a scan', async () => {
  const photo = testPhoto('copy.jpg', { imageDate: '2026-12-24 10:00:00', exif: undefined });
  const stored = {
    Image: photo.Image,
    imageDate: photo.imageDate,
    ExifData: '{"ModifyDate":"2026:12:24 10:00:00"}',
  } as ProjectPhoto;
  // The loaded tags have only ModifyDate, which doesn't say when the photo was taken. The failed
  // answer brings no tags, and hasOwnDate gives such photos the benefit of the doubt.
  const answers = [{ success: true, images: [stored] }, { success: false }] as const;
  const dated = answers.map(async (answer) => {
    const [known] = await withTags({ loadImagesByIds: () => Promise.resolve(answer as never) }, [photo]);
    return hasOwnDate(known!);
  });
  expect(await Promise.all(dated)).toEqual([false, true]);
});

it('ignores files that belong to photos, and lists unreadable photos before other files', async () => {
  const file = (name: string, start = '') => new File([Uint8Array.from(start, (letter) => letter.charCodeAt(0))], name);
  const folder = ['IMG_1.HEIC', 'IMG_1.MOV', 'IMG_1.AAE', 'a.jpg.json', 'Film.MOV', 'z.jpg'].map((name) => file(name));
  // IMG_1.MOV goes because a photo has the same name without extension; Film.MOV has no such
  // partner and stays, to be reported later.
  expect(withoutSidecars(folder).map(({ name }) => name)).toEqual(['IMG_1.HEIC', 'Film.MOV', 'z.jpg']);
  const lists = await listUnreadable([file('Film.MOV'), file('z.jpg'), file('b.jpg', 'RIFF\0\0\0\0WEBPVP8 ')]);
  expect(lists.map(({ names }) => names)).toEqual([['z.jpg', 'Film.MOV'], ['b.jpg (WebP)']]);
});
