import { withPage } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { readableAmong } from '../designs/readable-texts';
import { bleedOf, coverOf, getCoverSpineWidth, getPageCount, offeredFontSizes } from '../product-rules';
import { traitsOf } from '../product-traits';
import { type Box, POINT, type Page, type Project, SPINE_TEXT, type Text } from '../project';
import { newText } from '../templates';
import { withSizeUpTo } from '../texts/adapted-look';
import { isWritten } from '../texts/is-printed';

/** The width from which a spine has room for a text, in centimetres. */
const SPINE_FOR_TEXT = 0.5;

export interface Spine {
  readonly width: number;
  readonly hasText: boolean;
  /** The spine itself, on the unfolded cover. */
  readonly area?: Box;
  /** The strip in one colour, which consists of the spine and the hinges on both sides. */
  readonly strip?: Box;
}

/** The spine of a book's cover. Some books have none, or one that can't be designed. */
export function spineOf(cover: Page, project: Project, product: ProductInfo): Spine {
  const info = coverOf(product, project.cover);
  const pageCount = getPageCount(project.pages.length, product.preview);
  const width = info ? getCoverSpineWidth(info.spineThickness, pageCount) : 0;
  if (!info || traitsOf(product.preview).hasWindow) return { width, hasText: false };
  const centred = (wide: number): Box => ({
    left: (cover.width - wide) / 2,
    top: 0,
    width: wide,
    height: cover.height,
  });
  const strip = width + 2 * info.jointSetArea;
  return {
    width,
    hasText: width >= SPINE_FOR_TEXT,
    area: width ? centred(width) : undefined,
    strip: strip >= POINT / 2 ? centred(strip) : undefined,
  };
}

export const spineTextOf = ({ objects }: Pick<Page, 'objects'>): Text | undefined =>
  objects.find((object): object is Text => object.elementType === 'text' && object.name === SPINE_TEXT);

/** The text of the spine, also while the spine is too thin to show it. */
export const spineWordsOf = (cover: Page): Text | undefined => spineTextOf(cover) ?? cover.spineText;

/** Changes the text of the spine, also while the spine is too thin to show it. */
export function withSpineWords(cover: Page, change: (text: Text) => Text): Page {
  const shown = spineTextOf(cover);
  if (shown) return { ...cover, objects: cover.objects.map((object) => (object === shown ? change(shown) : object)) };
  return cover.spineText ? { ...cover, spineText: change(cover.spineText) } : cover;
}

/** The largest offered font size for a spine, up to 28 points per centimetre of its width. */
export function spineFontSize(width: number, product: Pick<ProductInfo, 'settings'>): number {
  const most = Math.max(6, Math.floor(28 * width));
  return offeredFontSizes(product).findLast((size) => size <= most) ?? most;
}

/** Shows a text on the spine of the cover while there is room for it. Without room, the cover keeps the text unseen. */
export function fitSpineText(project: Project, { product, newText: hint }: ProjectContext): Project {
  const cover = project.pages.find(({ kind }) => kind === 'cover');
  if (!cover) return project;
  const spine = spineOf(cover, project, product);
  const text = spineTextOf(cover);
  if (spine.hasText === !!text) return project;
  if (text) {
    const objects = cover.objects.filter((object) => object !== text);
    const kept = { spineColor: text.boxFill, spineText: isWritten(text) ? withSizeUpTo(text, Infinity) : undefined };
    return withPage(project, cover.id, () => ({ ...cover, objects, ...kept }));
  }
  const { spineColor: boxFill = 'transparent', spineText: kept } = cover;
  const box = spineTextBox(cover, spine, bleedOf(cover, project, product));
  const fontSize = spineFontSize(spine.width, product);
  const words = kept ? withSizeUpTo(kept, fontSize) : { ...newText(hint, box), fontSize, angle: 90 };
  const written = { ...words, ...box, name: SPINE_TEXT, boxFill };
  const objects = [...cover.objects, readableAmong(written, cover.objects)];
  return withPage(project, cover.id, () => ({ ...cover, objects, spineColor: undefined, spineText: undefined }));
}

/** The box of a text that reads from top to bottom and ends one centimetre before each edge. */
function spineTextBox(cover: Page, spine: Spine, bleed: number): Box {
  const [width, height] = [cover.height - 2 * bleed - 2, spine.width];
  return { left: (cover.width - width) / 2, top: (cover.height - height) / 2, width, height };
}
