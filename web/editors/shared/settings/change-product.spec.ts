/*
 * Changes a photo book to a longer product and back through `takeProduct`, with one page edited in
 * between, and checks which pages return to their former state and which keep the edit.
 */
import { signal } from '@angular/core';
import { expect, it, vi } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { withPage } from '#web/document/changes';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { newProject } from '#web/document/new-project';
import { testContext, testHolder, testProduct } from '#web/document/testing';
import { testSession } from '../testing';
import { takeProduct } from './change-product';

vi.mock('../calendar/members-dialog', () => ({ askForFamily: async () => undefined }));
vi.mock('#web/projects/load-for-conversion', () => ({
  loadForConversion: async () => ({ layouts: new LayoutIndex([]), random: Math.random }),
}));

it('a longer format that was only tried leaves nothing behind, except for what the customer has edited there', async () => {
  const [short, long] = [16, 24].map((least) =>
    testProduct('PHOTOBOOK', { height: least, minPage: least, pageRange: [least, 36] }),
  );
  const context = testContext('PHOTOBOOK', { product: short! });
  const editor = new Editor(context, proPolicy);
  const photo = testHolder({ currentImageName: 'PHOTO_1', imageWidth: 12, imageHeight: 8, cropX: 1, cropY: 2 });
  const blank = newProject(context);
  editor.open({ ...blank, pages: blank.pages.with(2, { ...blank.pages[2]!, objects: [photo] }) });
  // `takeProduct` goes on only if the answer is `change`, so every question gets that one.
  const session = testSession({
    ...{ editor, context: editor.context, layouts: signal(undefined) },
    ...{ ask: async () => 'change', toasts: { success: () => {} } },
  });
  const before = editor.project().pages;
  await takeProduct(session, long!);
  // The minimum rises from 16 to 24 pages, but `pages` grows by 4, since one entry stands for two
  // pages here.
  expect(editor.project().pages).toHaveLength(before.length + 4);
  // Page ids outlast the conversion, so an id from before it still finds the page. The edit makes
  // a new page object, which `originals` doesn't know, so this page is converted as it is now.
  const { id } = before[3]!;
  editor.change('objectadd', (project) =>
    withPage(project, id, (page) => ({ ...page, objects: [testHolder({ currentImageName: 'PHOTO_2' })] })),
  );
  await takeProduct(session, short!);
  const { pages } = editor.project();
  // Page 2 was not edited, so it is rebuilt from its remembered original, crop included, instead
  // of being converted back.
  expect([pages.length, pages[2]]).toEqual([before.length, before[2]]);
  expect(pages[3]!.objects).toMatchObject([{ currentImageName: 'PHOTO_2' }]);
});
