/*
 * Builds a folder of test photos from the shop's demo photos, together with the expected verdict
 * on each. Photos in `kept` are copied unchanged, while `make` renders each entry of `made` from a
 * demo photo: it crops, shrinks or enlarges, alters and turns the picture, then saves it as a JPEG
 * with metadata or wraps it with `digitalNegative`. `writeHeap` runs both and returns the list
 * that a test can compare with its results.
 */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp, { type Sharp } from 'sharp';
import { type ByteOrder, digitalNegative, type Jpeg } from './digital-negative';

const photos = join(import.meta.dirname, '../local-shop/demo/photos');

export interface HeapPhoto {
  readonly file: string;
  readonly is: 'good' | 'blurred' | 'double' | 'no picture';
  /** The good photo on which a blurred photo or a double is based. */
  readonly from?: string;
}

/** Good photos of many days, all of them different. */
const kept =
  `IMG_2101 IMG_2104 IMG_2107 IMG_2108 IMG_2112 IMG_2119 IMG_2130 IMG_2131 IMG_2133 IMG_2134 IMG_2140 IMG_2144
  IMG_2145 IMG_2150 IMG_0813 IMG_2152 IMG_2156 IMG_2157 IMG_2160 IMG_2161 IMG_2163 IMG_2166 IMG_2170 IMG_2171 IMG_2175
  IMG_2178 IMG_2179 IMG_2190 P1000212 P1000340 P1000341 P1000418 P1000525 IMG_0455 IMG_1520 IMG_1521 IMG_1233 IMG_1527
  IMG_1902 IMG_0702 IMG_1640 IMG_1641 IMG_1650 Blatt Frühstück_für_Mama_und_Papa`
    .split(/\s+/)
    .map((name): HeapPhoto => ({ file: `${name}.jpg`, is: 'good' }));

/** Left, top, width and height as fractions of the picture. */
type Part = readonly [number, number, number, number];

interface Made extends HeapPhoto {
  /**
   * Names a file among the demo photos, not in the new folder. IMG_0830.jpg, for example, is used
   * here but isn't copied.
   */
  readonly from: string;
  /**
   * Time of the shot, in the form "2026:08:19 14:05:58". Entries with `raw` need it; a JPEG
   * without it gets no EXIF data.
   */
  readonly at?: string;
  /** The part of the original photo that this one shows. */
  readonly part?: Part;
  readonly change?: (picture: Sharp) => Sharp;
  /** Face regions, as photo programs save them. */
  readonly heads?: readonly Part[];
  readonly raw?: ByteOrder;
  /**
   * 1 when missing, and only written to raw files. With 6, `make` turns the pixels by 270 degrees,
   * so that a viewer that applies the quarter turn shows the picture upright.
   */
  readonly orientation?: number;
}

/**
 * Returns a function for `change`. The blur is applied after the picture has been resized to 1600
 * pixels, so a size has the same effect whatever the resolution of the original.
 */
const soft = (size: number) => (picture: Sharp) => picture.blur(size);
/** Blurs a picture as if the camera had moved. */
const shaken = (picture: Sharp) =>
  picture.convolve({ width: 45, height: 3, kernel: Array.from({ length: 135 }, () => 1) }).blur(4);
/** Simulates a second shot of the same moment, with a slightly moved camera and different light. */
const again = (brightness: number) => ({
  is: 'double' as const,
  part: [0.012, 0.01, 0.975, 0.975] as const,
  // The value is a factor: 1.04 makes the picture 4 % brighter, 0.95 makes it 5 % darker.
  change: (picture: Sharp) => picture.modulate({ brightness }),
});

/**
 * File names must differ from those in `kept`, because an entry of the same name would overwrite
 * the copied photo.
 */
const made: readonly Made[] = [
  { file: 'IMG_2106.jpg', from: 'IMG_2104.jpg', at: '2026:08:19 14:05:58', is: 'blurred', change: shaken },
  { file: 'IMG_2113.jpg', from: 'IMG_2112.jpg', at: '2026:08:19 15:20:41', is: 'blurred', change: soft(11) },
  { file: 'IMG_2132.jpg', from: 'IMG_2131.jpg', at: '2026:08:20 07:41:10', is: 'blurred', change: soft(9) },
  { file: 'IMG_2154.jpg', from: 'IMG_2152.jpg', at: '2026:08:20 13:38:07', is: 'blurred', change: shaken },
  { file: 'IMG_1522.jpg', from: 'IMG_1521.jpg', at: '2025:09:14 18:22:16', is: 'blurred', change: soft(8) },
  { file: 'IMG_2105.jpg', from: 'IMG_2104.jpg', at: '2026:08:19 14:05:35', ...again(1.04) },
  { file: 'IMG_2191.jpg', from: 'IMG_2190.jpg', at: '2026:08:22 10:11:49', ...again(0.95) },
  { file: 'P1000342.jpg', from: 'P1000341.jpg', at: '2025:01:12 11:16:22', ...again(1.02) },
  { file: 'IMG_0456.jpg', from: 'IMG_0455.jpg', at: '2024:03:10 16:20:50', ...again(1.08) },
  // Simulates a copy from a friend, which is smaller and has no date.
  { file: 'Von Anna.jpg', from: 'IMG_2119.jpg', is: 'double', change: (picture) => picture.resize(800) },
  {
    file: 'IMG_2143.jpg',
    from: 'IMG_2140.jpg',
    at: '2026:08:20 11:50:02',
    is: 'good',
    part: [0.317, 0, 0.5, 1],
    heads: [
      [0.206, 0.293, 0.065, 0.058],
      [0.474, 0.32, 0.055, 0.053],
      [0.743, 0.423, 0.057, 0.05],
    ],
  },
  {
    file: 'IMG_2162.jpg',
    from: 'IMG_2160.jpg',
    at: '2026:08:20 15:41:30',
    is: 'good',
    part: [0.25, 0.35, 0.45, 0.6],
    heads: [
      [0.243, 0.348, 0.048, 0.06],
      [0.667, 0.285, 0.044, 0.069],
    ],
  },
  { file: 'IMG_2174.jpg', from: 'IMG_2170.jpg', at: '2026:08:20 20:15:20', is: 'good', part: [0.2, 0, 0.45, 1] },
  { file: 'DSC0410.dng', from: 'DSC0409.jpg', at: '2024:08:17 13:55:40', is: 'good', raw: 'MM', orientation: 6 },
  { file: 'IMG_0832.dng', from: 'IMG_0830.jpg', at: '2025:03:15 15:34:52', is: 'good', raw: 'II' },
  { file: 'IMG_0833.dng', from: 'IMG_0831.jpg', at: '2025:03:15 15:36:30', is: 'no picture', raw: 'II' },
];

/**
 * Fills a folder like those of real customers, with good and blurred photos, doubles, raw files and other files.
 * Returns what each file is.
 */
export async function writeHeap(folder: string): Promise<readonly HeapPhoto[]> {
  mkdirSync(folder, { recursive: true });
  for (const { file } of kept) copyFileSync(join(photos, file), join(folder, file));
  await Promise.all(made.map(async (one) => writeFileSync(join(folder, one.file), await make(one))));
  // This file and the next hold eight bytes each and no picture, although the first has the ending
  // of a JPEG. Neither is in the returned list.
  writeFileSync(join(folder, '._IMG_2106.jpg'), Buffer.from('0005160700020000', 'hex'));
  writeFileSync(join(folder, 'Thumbs.db'), Buffer.from('d0cf11e0a1b11ae1', 'hex'));
  // Good photos are returned without `from`, even if they were cut from another one, so that they
  // don't count as doubles. The raw file without a picture keeps it.
  return [...kept, ...made.map(({ file, is, from }) => ({ file, is, ...(is !== 'good' && { from }) }))];
}

async function make({ from, at, part, change, heads, raw, orientation = 1, is }: Made): Promise<Buffer> {
  const photo = sharp(join(photos, from));
  const { width, height } = await photo.metadata();
  const [left, top, across, down] = part ?? [0, 0, 1, 1];
  // Rounding down keeps the part inside the photo. With 4000 by 3000 pixels, [0.25, 0.35, 0.45,
  // 0.6] starts at 1000, 1050 and is 1800 by 1800 pixels.
  const [x, w] = [left, across].map((value) => Math.floor(value * width)) as [number, number];
  const [y, h] = [top, down].map((value) => Math.floor(value * height)) as [number, number];
  // Cuts first, then fits the result into a square of 1600 pixels without distorting it: 4000 by
  // 3000 becomes 1600 by 1200. Smaller parts are enlarged. The calls change `photo` itself.
  photo.extract({ left: x, top: y, width: w, height: h }).resize(1600, 1600, { fit: 'inside' });
  // The change gets a new pipeline with the finished pixels, because a second resize in the same
  // pipeline, as for "Von Anna.jpg", would override the first. PNG loses nothing on the way, and
  // skipping compression saves time.
  const changed = change ? change(sharp(await photo.png({ compressionLevel: 0 }).toBuffer())) : photo;
  // A camera that is held upright stores the picture sideways.
  const lying = orientation === 6 ? sharp(await changed.png({ compressionLevel: 0 }).toBuffer()).rotate(270) : changed;
  const picture = lying.jpeg({ quality: 78 });
  if (raw) {
    const finished = await picture.toBuffer();
    // `digitalNegative` expects the small thumbnail first. It is 160 pixels wide.
    const pictures: [Jpeg, ...Jpeg[]] = [await asJpeg(sharp(finished).resize(160))];
    // Without this large preview, the file offers only the thumbnail and the sensor data.
    if (is !== 'no picture') pictures.push(await asJpeg(sharp(finished)));
    return Buffer.from(digitalNegative({ order: raw, orientation, takenAt: at!, pictures }));
  }
  if (at) picture.withExif({ IFD0: { Make: 'Linde', Model: 'Linde M2' }, IFD2: { DateTimeOriginal: at } });
  // The fractions refer to the finished part, not to the original photo. [0.206, 0.293, 0.065,
  // 0.058] is saved with its center at 0.2385, 0.322.
  if (heads) picture.withXmp(marksOf(heads));
  return picture.toBuffer();
}

async function asJpeg(picture: Sharp): Promise<Jpeg> {
  // The size comes from the encoder, since the height after a resize by width alone isn't known
  // beforehand.
  const { data, info } = await picture.jpeg().toBuffer({ resolveWithObject: true });
  return { bytes: data, width: info.width, height: info.height };
}

/** Returns face regions as XMP metadata, which stores the center of each region. */
const marksOf = (heads: readonly Part[]): string => `<x:xmpmeta xmlns:x="adobe:ns:meta/">
  <rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#">
    <rdf:Description rdf:about="" xmlns:mwg-rs="http://www.metadataworkinggroup.com/schemas/regions/"
      xmlns:stArea="http://ns.adobe.com/xmp/sType/Area#">
      <mwg-rs:Regions rdf:parseType="Resource"><mwg-rs:RegionList><rdf:Bag>${heads
        .map(
          ([left, top, width, height]) =>
            `<rdf:li><rdf:Description mwg-rs:Type="Face"><mwg-rs:Area stArea:x="${left + width / 2}"
              stArea:y="${top + height / 2}" stArea:w="${width}" stArea:h="${height}" stArea:unit="normalized"/>
            </rdf:Description></rdf:li>`,
        )
        .join('')}</rdf:Bag></mwg-rs:RegionList></mwg-rs:Regions>
    </rdf:Description>
  </rdf:RDF>
</x:xmpmeta>`;
