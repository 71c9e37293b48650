import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { applyTheme } from '#web/document/designs/apply-design';
import { readDesigns } from '#web/document/designs/read-design';
import { designBook } from '#web/document/layout/automatic/design-book';
import { readLayouts } from '#web/document/layout/layout-index';
import { newProject } from '#web/document/new-project';
import { readProject } from '#web/document/read-project';
import { testContext, testPhoto, testProduct } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { compare } from './time';

/** Runs in the page. Measures applying a theme, compared with writing and reading the document of the same book. */

const product = testProduct('PHOTOBOOK', { minPhotoCount: 1, maxPhotoCount: 5 });
const photos = Array.from({ length: 300 }, (_, index) => testPhoto(`PHOTO_${index}`));
const context = { ...testContext('PHOTOBOOK'), product };

export function measureTheme(
  layouts: Parameters<typeof readLayouts>,
  records: Parameters<typeof readDesigns>[0],
): { ours: number; limit: number } {
  const design = { pageCount: 100, photos, frontCover: photos.slice(0, 1), backCover: [] };
  const blank = newProject(context, { pageCount: 24 });
  const book = designBook(blank, context, readLayouts(...layouts), design, { random: Math.random });
  const write = () => writeProject(book, context, () => ({ lines: [], lineMap: {}, svg: '' }));
  const editor = new Editor(context, proPolicy);
  // Applies the theme as one undo step, from reading the shop's answer to laying out the texts.
  const theme = () =>
    editor.change('object_change', (project) => applyTheme(project, '101', readDesigns(records), product));
  return compare(
    60,
    theme,
    () => readProject(write(), context),
    () => editor.open(book),
  );
}
