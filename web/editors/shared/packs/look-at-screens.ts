import type { Pack, PackOverlay } from '#web/document/designs/packs/read-pack';
import { RASTER } from '#web/document/designs/packs/screens';
import type { ProjectSession } from '../project-session';

/** Pixels of a screen's picture for each cell of its raster, so that thin lines are found too. */
const FINENESS = 6;
/** What covers less of a pixel isn't noticed. */
const FAINT = 64;

/** The pack with what its screens show where, so that none is put over photos or words unseen. */
export async function lookAtScreens(session: Pick<ProjectSession, 'pictures'>, pack: Pack): Promise<Pack> {
  const look = async (overlay: PackOverlay): Promise<PackOverlay> =>
    overlay.isAutomatic ? { ...overlay, seen: await seenCells(session, overlay.file) } : overlay;
  return { ...pack, overlays: await Promise.all(pack.overlays.map(look)) };
}

/** Nothing where the picture can't be had. */
async function seenCells({ pictures }: Pick<ProjectSession, 'pictures'>, name: string) {
  const picture = await pictures.load(pictures.address({ kind: 'ornament', name }, 200)).catch(() => undefined);
  const side = RASTER * FINENESS;
  const surface = new OffscreenCanvas(side, side).getContext('2d', { willReadFrequently: true });
  if (!picture || !surface) return undefined;
  surface.drawImage(picture, 0, 0, side, side);
  const { data } = surface.getImageData(0, 0, side, side);
  const seen = Array.from({ length: RASTER ** 2 }, () => false);
  for (let pixel = 0; pixel < side ** 2; pixel++) {
    const [column, row] = [Math.floor((pixel % side) / FINENESS), Math.floor(pixel / side / FINENESS)];
    if (data[4 * pixel + 3]! > FAINT) seen[row * RASTER + column] = true;
  }
  return seen;
}
