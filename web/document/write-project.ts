/*
 * Turns a project into the XML template that is stored for it. The product is first brought into
 * the project's orientation and the pages get their printed borders; the result goes into one
 * Writing object that the page, cover and setting writers share. The kind of product then decides
 * which writer handles each page, and the parts are joined in a fixed order: setting, layout,
 * elements, element lists.
 */
import { marksOnPage } from './calendar/readable-marks';
import { mapPages } from './changes';
import type { ProjectContext, StoredForm } from './context';
import { blankTheme } from './designs/theme-list';
import { gridMonths } from './months';
import { withPrintedBorders } from './placement/hidden-borders';
import { hasCover, isTurned } from './product-rules';
import { productKind } from './product-traits';
import type { Page, Project, Text } from './project';
import { attributes } from './stored/attributes';
import { writeElementLists } from './stored/element-lists';
import type { TextLayout, Writing } from './stored/node';
import { layoutAttributes, writeSetting } from './stored/setting';
import { writeBookCover, writeCalendarCover, writePrint, writeSinglePage, writeSpread } from './stored/write-pages';
import { plainNumber } from './stored/xml';

export type { TextLayout };

/** The context with the product in its other orientation. */
const turned = ({ product, ...others }: ProjectContext): ProjectContext => ({
  ...others,
  product: { ...product, width: product.height, height: product.width },
});

/**
 * The document of a project as the shop stores it. `texts` lays out a text, whose font must be loaded. The same project
 * always gives the same document.
 */
export function writeProject(
  edited: Project,
  known: ProjectContext,
  texts: (text: Text, form: StoredForm) => TextLayout,
  form = known.form ?? 'canvas',
): string {
  // Everything below must read the product from this context, not from `known`, or a turned
  // project would be written with width and height swapped.
  const context = isTurned(edited, known.product) ? turned(known) : known;
  const { preview, width, height, bleed } = context.product;
  // The writers get these mapped pages, while the borders are worked out from the project as it
  // was edited.
  const project = mapPages(edited, (page) =>
    withPrintedBorders(page, { project: edited, product: context.product, form }),
  );
  const editorType = productKind(preview);
  const { calendar } = project;
  const months = gridMonths(project);
  const isSimple = form === 'simple';
  const writing: Writing = {
    project,
    context,
    texts: (text) => texts(text, form),
    isSimple,
    isInpage: editorType === 'INPAGE',
    isBilingual: !!calendar?.language.includes('_'),
    months,
    // The page is found by object identity, so the grid must come from the mapped `project`; one
    // from `edited` may not be found. Without a month or a page there are no marks.
    marks(grid) {
      const month = months.get(grid.elementId);
      const page = project.pages.find(({ objects }) => objects.includes(grid));
      return month && page && marksOnPage(grid, month, page, project, context);
    },
  };
  // Package ids make a project a print whatever its kind, though writeInner still checks for books
  // first.
  const isPrint = editorType === 'PRINT' || !!project.packageIds;
  const { themeId } = project.design ?? {};
  // The blank theme is treated like no theme at all.
  const theme = themeId === blankTheme ? undefined : themeId;
  const cover = hasCover(preview) ? project.pages[0] : undefined;
  // Without the cover, index 0 is the first inner page, and the count given to writeSpread leaves
  // the cover out too.
  const inner = cover ? project.pages.slice(1) : project.pages;
  const writeInner = (page: Page, index: number): string =>
    editorType === 'BOOK'
      ? writeSpread(page, index, inner.length, writing)
      : isPrint
        ? writePrint(page, writing)
        : writeSinglePage(page, writing);
  const writeCover = (page: Page): string =>
    editorType === 'BOOK' ? writeBookCover(page, writing) : writeCalendarCover(page, writing);
  const layout = inner.reduce((written, page, index) => written + writeInner(page, index), '');
  // A retro product gets the elements tag even though it has no cover to put in, unless it is
  // written as a print.
  const hasElements = !!cover || (editorType === 'RETRO' && !isPrint);
  // A book in the simple form counts the bleed once across its width: 21 wide with a bleed of 0.3
  // gives 21.3 instead of 21.6. The height includes it twice in either case.
  const bleeds = isSimple && editorType === 'BOOK' ? 1 : 2;
  return (
    `<template templateWidth="${plainNumber(width + bleeds * bleed)}"` +
    ` templateHeight="${plainNumber(height + 2 * bleed)}"${attributes({ form, theme })}>` +
    writeSetting(writing, isPrint) +
    `<layout${layoutAttributes(writing, isPrint)}>${layout}</layout>` +
    (hasElements ? `<elements>${cover ? writeCover(cover) : ''}</elements>` : '') +
    `${writeElementLists(project)}</template>`
  );
}
