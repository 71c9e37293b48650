import { mapObjects } from '#web/document/changes';
import { rankByPalette } from '#web/document/designs/packs/palette';
import { isCut, photoLookOf, withBorder } from '#web/document/placement/looks';
import type { Project } from '#web/document/project';

/** In points, for a photo that had no border. */
export const DEFAULT_BORDER_WIDTH = 6;

export interface Matching {
  /** Colours that a border can have. */
  readonly palette: readonly string[];
  /** Belongs to the design, and counts least. */
  readonly accent?: string;
  /** The colours that most of a photo has, by its `Image`; none while they aren't known. */
  readonly coloursOf: (image: string) => readonly string[];
  /** Borders that photos have already get another colour, too. */
  readonly overwrite: boolean;
  /** All pages where it is missing. */
  readonly pageId?: string;
  /** The borders come with a design, and go with it. */
  readonly isDressedByDesign?: boolean;
}

/** Photos with borders in colours of their own. Those with a mask or a frame keep that. */
export function withMatchingBorders(project: Project, matching: Matching): Project {
  const { palette, accent, coloursOf, overwrite, pageId, isDressedByDesign } = matching;
  return mapObjects(project, (object, page) => {
    if (object.elementType !== 'image' || !object.currentImageName || (pageId && page.id !== pageId)) return object;
    const look = photoLookOf(object);
    if (look ? !(look === 'border' && overwrite) : isCut(object, page)) return object;
    const own = coloursOf(object.currentImageName);
    const wanted = own.length ? own : look ? [object.stroke!] : [];
    const [stroke] = rankByPalette(wanted.length && accent ? [...wanted, accent] : wanted, palette, (each) => [each]);
    if (!stroke || (look && stroke === object.stroke)) return object;
    const bordered = withBorder(object, { stroke, borderWidth: object.borderWidth || DEFAULT_BORDER_WIDTH });
    return { ...bordered, isDressedByDesign };
  });
}
