import type { Pack, PackOverlay } from '#web/document/designs/packs/read-pack';
import { lookAtOrnament } from '#web/photos/pictures/ornament-colours';
import type { ProjectSession } from '../project-session';

/** Finds out which areas the overlays of a pack cover, so that none of them hides photos or texts. */
export async function analyseOverlays({ pictures }: Pick<ProjectSession, 'pictures'>, pack: Pack): Promise<Pack> {
  const look = async (overlay: PackOverlay): Promise<PackOverlay> => {
    if (!overlay.isAutomatic) return overlay;
    const raster = await lookAtOrnament(pictures, { kind: 'ornament', name: overlay.file });
    return { ...overlay, seen: raster?.seen };
  };
  return { ...pack, overlays: await Promise.all(pack.overlays.map(look)) };
}
