/** A picture's address taken apart: where it lies, and what the address asks of it. */
export interface PictureAddress {
  readonly path: string;
  /** The box that the picture has to fit in, in pixels; 0 leaves that side free. */
  readonly width: number;
  readonly height: number;
  readonly filters: readonly Filter[];
}

export interface Filter {
  readonly name: string;
  readonly value: string;
}

/**
 * Reads the resizer's addresses, "fit-in/300x300/filters:format(webp)/el-normal/…", and the store's folders of small
 * copies, "products/VLK-DE/thumb/400/…". Both may stand in one address; the smaller size counts.
 */
export function readAddress(address: string): PictureAddress {
  const sizes: [number, number][] = [];
  const filters: Filter[] = [];
  const path = address
    .replace(/\/{2,}/g, '/')
    .replace(/^\//, '')
    .replace(/(^|\/)fit-in\/(?:(\d{1,5})x(\d{1,5})\/)?/, (_, before: string, width = '0', height = '0') => {
      sizes.push([Number(width), Number(height)]);
      return before;
    })
    .replace(/(^|\/)filters:([^/]*)\//, (_, before: string, list: string) => {
      for (const [, name, value] of list.matchAll(/([a-z_]+)\(([^)]*)\)/g))
        filters.push({ name: name!, value: value! });
      return before;
    })
    .replace(/(^|\/)thumb\/(\d{2,4})\//, (_, before: string, size: string) => {
      sizes.push([Number(size), Number(size)]);
      return before;
    });
  const smallest = (side: 0 | 1) => Math.min(...sizes.map((size) => size[side] || Infinity));
  const finite = (pixels: number) => (Number.isFinite(pixels) ? pixels : 0);
  return { path, width: finite(smallest(0)), height: finite(smallest(1)), filters };
}
