import { coverSide } from '#web/canvas/draw-finished';
import { asHeading } from '#web/core/language/as-heading';
import type { ProjectContext } from '#web/document/context';
import { type PageName, pageNames } from '#web/document/pages/page-names';
import { coverOf, frontOfPage } from '#web/document/product-rules';
import { productKind, traitsOf } from '#web/document/product-traits';
import type { Box, Page, Project } from '#web/document/project';

/** What is visible at once when the customer leafs through a book or calendar. */
export interface Leaf {
  readonly id: string;
  readonly page: Page;
  /** Index of the page in the project. */
  readonly index: number;
  /** Visible part of the page, in centimetres. */
  readonly part: Box;
  readonly name: readonly PageName[];
  /** The side that is glued to the cover. */
  readonly endSheet?: 'left' | 'right';
  /** Picture from the product's files that is laid over the page: the binding, the rings and the light on them. */
  readonly mask?: { readonly file: string; readonly box: Box };
}

/** How far the picture of a binding reaches beyond the page, and beyond a cover, in centimetres. */
const [MARGIN, COVER_MARGIN] = [2.2, 2.5];

/** Returns the front of a book, its spreads and its back, or each page of a calendar. */
export function leavesOf(project: Project, context: ProjectContext): readonly Leaf[] {
  const { product } = context;
  const isBook = productKind(product.preview) === 'BOOK';
  const names = pageNames(project, product);
  const leaves = project.pages.map((page, index): Leaf => {
    const { left, right, endSheet } = names[index] ?? {};
    const part = frontOfPage(page, project, context.product);
    const name = [left, right].flatMap((each) => each ?? []);
    const margin = part.left + MARGIN;
    const end = endSheet === 'left' ? 'firstpage' : endSheet === 'right' ? 'lastpage' : 'spread';
    const file = maskFile(isBook ? end : index ? 'spread' : 'frontcover');
    return { id: page.id, page, index, part, name, endSheet, mask: { file, box: grown(part, margin) } };
  });
  const cover = leaves[0];
  if (!isBook || !cover) return leaves;
  const side = (name: 'front' | 'back'): Leaf => {
    const part = coverSide(cover.page, project, context, name);
    // The picture shows the opened cover, but only this side of it is visible.
    const width = 2 * (part.width + COVER_MARGIN);
    const left = name === 'front' ? -COVER_MARGIN - part.width : -COVER_MARGIN;
    const box = { ...grown(part, COVER_MARGIN), left, width };
    return { ...cover, id: name, part, name: [`${name}-cover`], mask: { file: maskFile(`full${name}cover`), box } };
  };
  return [side('front'), ...leaves.slice(1), side('back')];

  function maskFile(kind: string): string {
    const code = traitsOf(product.preview).hasWindow && coverOf(product, project.cover)?.code;
    return `${product.productCode}${code ? `_${code}` : ''}_preview_${kind}.png`;
  }
}

/** Extends a box on all sides. The result is relative to the corner of the visible part. */
const grown = ({ width, height }: Box, by: number): Box => ({
  left: -by,
  top: -by,
  width: width + 2 * by,
  height: height + 2 * by,
});

/** Returns the next leaf in a direction. A calendar starts over, a book ends at its covers. */
export function nextLeaf(at: number, way: 1 | -1, count: number, isEndless: boolean): number {
  const next = at + way;
  return isEndless ? (next + count) % count : Math.min(Math.max(next, 0), count - 1);
}

/** Returns a label such as "Front cover", "6–7" or "May". `text` translates a key. */
export function leafLabel(name: Leaf['name'], text: (key: string) => string, language: string): string {
  return name
    .map((each) => {
      if (typeof each === 'number') return String(each);
      if (typeof each === 'object')
        return asHeading(
          new Intl.DateTimeFormat(language, { month: 'long' }).format(new Date(each.year, each.month, 1)),
        );
      return text(`previewArea.${each === 'back-cover' ? 'back' : 'front'}_cover_title`);
    })
    .join('–');
}
