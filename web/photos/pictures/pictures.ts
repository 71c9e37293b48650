import type { FilterRecord } from '#web/document/project';
import { type PictureFolders, pictureAddress, type PictureSource } from './addresses';
import type { Drawable } from './drawable';
import { filtered } from './filters';

/** Objects that show pictures, which are kept in memory. */
export type Shown = Iterable<{ readonly drawables: Iterable<Drawable> }>;

/** Delay before pictures that couldn't be loaded are requested again. It grows with each attempt. */
export const RETRY_MS = 10_000;

/** Thrown if the shop answers that it doesn't have a picture. */
export class NoPicture extends Error {}

interface Entry {
  readonly request: Promise<Drawable>;
  picture?: Drawable;
}

/** Longer side in pixels. No screen shows more of a photo, so larger pictures are scaled down after decoding. */
const LONGEST_SIDE = 4000;
const bytesOf = ({ width, height }: Drawable) => width * height * 4;

/**
 * Cache of decoded pictures, each of which is requested only once. If all pictures take more than `limit` bytes, the
 * least recently used ones are freed.
 */
export class Pictures {
  private readonly entries = new Map<string, Entry>();
  private readonly holders = new Set<() => Shown>();
  private bytes = 0;
  private trimming = false;
  private readonly end = new AbortController();
  /** Aborted by `dispose`, after which nothing can be drawn any more. */
  readonly over = this.end.signal;

  constructor(
    private readonly folders: PictureFolders,
    private readonly limit = 256e6,
  ) {}

  /** Returns the address of a picture whose longer side is shown `pixels` long. */
  address(source: PictureSource, pixels: number): string {
    return pictureAddress(source, pixels, this.folders);
  }

  /** Returns the picture if it is already loaded. */
  peek(address: string, filters?: readonly FilterRecord[]): Drawable | undefined {
    return this.use(keyOf(address, filters))?.picture;
  }

  load(address: string, filters?: readonly FilterRecord[]): Promise<Drawable> {
    const key = keyOf(address, filters);
    const known = this.use(key);
    if (known) return known.request;
    const loading = filters?.length
      ? this.load(address).then((picture) => filtered(picture, filters))
      : decode(address, this.end.signal);
    const request = loading.then((picture) => {
      if (!this.over.aborted) return picture;
      release(picture);
      throw this.over.reason;
    });
    const entry: Entry = { request };
    this.entries.set(key, entry);
    request.then(
      (picture) => {
        entry.picture = picture;
        this.bytes += bytesOf(picture);
        this.trimSoon();
      },
      // Failures aren't kept, so that the next request tries again.
      () => this.entries.delete(key),
    );
    return request;
  }

  /** Keeps the pictures that these objects show. Returns a function that releases them. */
  hold(shown: () => Shown): () => void {
    this.holders.add(shown);
    return () => {
      this.holders.delete(shown);
      this.trimSoon();
    };
  }

  /** Frees all pictures and stops loading more. Called when the editor closes. */
  dispose(): void {
    this.end.abort();
    this.holders.clear();
    for (const { picture } of this.entries.values()) if (picture) release(picture);
    this.entries.clear();
    this.bytes = 0;
  }

  private use(key: string): Entry | undefined {
    const entry = this.entries.get(key);
    if (entry) {
      this.entries.delete(key);
      this.entries.set(key, entry);
    }
    return entry;
  }

  /** Frees unused pictures with a delay, so that code that waits for a picture can use it first. */
  private trimSoon(): void {
    if (this.trimming || this.bytes <= this.limit) return;
    this.trimming = true;
    setTimeout(() => {
      this.trimming = false;
      this.trim();
    });
  }

  private trim(): void {
    const shown = new Set([...this.holders].flatMap((held) => [...held()].flatMap((each) => [...each.drawables])));
    for (const [key, { picture }] of this.entries) {
      if (this.bytes <= this.limit) return;
      if (!picture || shown.has(picture)) continue;
      this.entries.delete(key);
      this.bytes -= bytesOf(picture);
      release(picture);
    }
  }
}

function keyOf(address: string, filters?: readonly FilterRecord[]): string {
  return filters?.length ? `${address} ${JSON.stringify(filters)}` : address;
}

/** Frees the pixels of a picture. They would stay until the next garbage collection, which doesn't know their size. */
function release(picture: Drawable): void {
  if (picture instanceof ImageBitmap) picture.close();
  else picture.width = picture.height = 1;
}

/**
 * Decodes into an `ImageBitmap`, which keeps its pixels. An image element drops them and decodes again in the middle of
 * drawing.
 */
async function decode(address: string, end: AbortSignal): Promise<Drawable> {
  const reply = await fetch(address, { signal: AbortSignal.any([end, AbortSignal.timeout(60_000)]) });
  if (!reply.ok) throw new NoPicture(`${reply.status} ${address}`);
  const blob = await reply.blob();
  const picture = await (blob.type === 'image/svg+xml' ? drawSvg(blob) : createImageBitmap(blob));
  const scale = LONGEST_SIDE / Math.max(picture.width, picture.height);
  if (scale >= 1) return picture;
  const smaller = await createImageBitmap(picture, {
    resizeWidth: Math.round(picture.width * scale),
    resizeHeight: Math.round(picture.height * scale),
    resizeQuality: 'high',
  });
  picture.close();
  return smaller;
}

/** An `ImageBitmap` can't be created from an SVG file directly. */
async function drawSvg(blob: Blob): Promise<ImageBitmap> {
  const address = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return await createImageBitmap(image);
  } finally {
    URL.revokeObjectURL(address);
  }
}
