import type { Box } from '#web/document/project';

interface Region {
  readonly Type?: unknown;
  readonly Area?: {
    readonly x: number;
    readonly y: number;
    readonly w: number;
    readonly h: number;
    readonly unit?: string;
  };
}

/**
 * Returns the faces that a photo program has marked in the metadata of a JPEG, as fractions of the upright picture. The
 * metadata ends at `end`.
 */
export async function markedFaces(
  head: ArrayBuffer,
  orientation: number,
  end: number,
): Promise<readonly Box[] | undefined> {
  const notes = new Uint8Array(head, 0, Math.min(end, head.byteLength));
  if (!new TextDecoder('latin1').decode(notes).includes('mwg-rs:')) return undefined;
  const { default: exifr } = await import('exifr');
  const tags = (await exifr.parse(head, { tiff: false, xmp: true }).catch(() => undefined)) as
    { readonly Regions?: { readonly RegionList?: Region | readonly Region[] } } | undefined;
  const regions = [tags?.Regions?.RegionList ?? []].flat();
  const heads = regions.flatMap(({ Type, Area: area }) =>
    Type === 'Face' && area && area.unit !== 'pixel' ? uprightBox(area, orientation) : [],
  );
  return heads.length ? heads : undefined;
}

/** Converts an area of the stored picture, given by its centre, into a box of the upright picture. */
function uprightBox({ x, y, w, h }: Required<Region>['Area'], orientation: number): Box {
  const isLying = orientation > 4;
  const [across, down] = isLying ? [y, x] : [x, y];
  const [width, height] = isLying ? [h, w] : [w, h];
  const left = ([2, 3, 6, 7].includes(orientation) ? 1 - across : across) - width / 2;
  const top = ([3, 4, 7, 8].includes(orientation) ? 1 - down : down) - height / 2;
  return { left, top, width, height };
}
