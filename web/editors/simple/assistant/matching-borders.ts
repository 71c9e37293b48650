import { mapObjects } from '#web/document/changes';
import { rankByPalette } from '#web/document/designs/packs/palette';
import { isCut, photoLookOf, withBorder } from '#web/document/placement/looks';
import type { Project } from '#web/document/project';

/** In points, for photos without a border. */
export const DEFAULT_BORDER_WIDTH = 6;

export interface Matching {
  /** The available border colors. */
  readonly palette: readonly string[];
  /** The design's own color. Counts less than the colors of the photo. */
  readonly accent?: string;
  /** Returns the dominant colors of a photo by its `Image`, or an empty list if they are unknown. */
  readonly coloursOf: (image: string) => readonly string[];
  /** Also changes the color of existing borders. */
  readonly overwrite: boolean;
  /** Limits the change to one page. Undefined for all pages. */
  readonly pageId?: string;
  /** Whether the borders belong to a design, so that they are removed together with it. */
  readonly isDressedByDesign?: boolean;
}

/** Gives photos borders that match their own colors. Photos with a mask or frame stay as they are. */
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
