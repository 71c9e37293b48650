import type { ProductInfo } from '#web/document/context';
import { applyPack } from '#web/document/designs/packs/apply-pack';
import { borderColours, brightnessOf } from '#web/document/designs/packs/palette';
import type { Pack, PackColour } from '#web/document/designs/packs/read-pack';
import type { Page, Project } from '#web/document/project';
import { isHeading } from '#web/document/texts/text-roles';
import { type Matching, withMatchingBorders } from './matching-borders';

/**
 * Applies a pack to the whole book, with quiet colors so that the photos stand out: the darkest color on the cover, the
 * lightest on the pages, and the colors in between on pages that open a chapter. Photos on the cover and on those pages
 * get a light border.
 */
export function dressBook(
  project: Project,
  pack: Pack,
  product: ProductInfo,
  coloursOf: Matching['coloursOf'],
): Project {
  const colours = pack.colours
    .filter(({ isAutomatic }) => isAutomatic)
    .toSorted((one, other) => brightnessOf(other.fill) - brightnessOf(one.fill));
  const openings = colours.slice(1, -1);
  let chapter = 0;
  const colourOf = (page: Page): PackColour | undefined => {
    if (page.kind === 'cover') return colours.at(-1);
    return openings.length && page.objects.some(isHeading) ? openings[chapter++ % openings.length] : colours[0];
  };
  return project.pages.reduce((dressed, page) => {
    const colour = colourOf(page);
    const plain = { ...pack, colours: colour ? [{ ...colour, suits: 'LR' as const }] : [], overlays: [], stickers: [] };
    const next = applyPack(dressed, plain, { product }, [page.id]);
    const palette = borderColours(colours.slice(0, 1));
    const isPlain = !colour || colour === colours[0];
    const matching = { palette, coloursOf, overwrite: false, pageId: page.id, isDressedByDesign: true };
    return isPlain ? next : withMatchingBorders(next, matching);
  }, project);
}
