import { signal } from '@angular/core';
import { expect, it, vi } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { newProject } from '#web/document/new-project';
import { testContext, testProduct } from '#web/document/testing';
import { testSession } from '../testing';
import { takeProduct } from './change-product';

vi.mock('../calendar/members-dialog', () => ({ askForFamily: async () => undefined }));
vi.mock('#web/projects/load-for-conversion', () => ({
  loadForConversion: async () => ({ layouts: new LayoutIndex([]), random: Math.random }),
}));

it('a longer format that was only tried leaves no pages behind', async () => {
  const [short, long] = [16, 24].map((least) => testProduct('PHOTOBOOK', { minPage: least, pageRange: [least, 36] }));
  const context = testContext('PHOTOBOOK', { product: short! });
  const editor = new Editor(context, proPolicy);
  editor.open(newProject(context));
  const session = testSession({
    ...{ editor, context: editor.context, layouts: signal(undefined) },
    ...{ ask: async () => 'change', toasts: { success: () => {} } },
  });
  const pages = () => editor.project().pages.length;
  const before = pages();
  await takeProduct(session, long!);
  expect(pages()).toBe(before + 4);
  await takeProduct(session, short!);
  expect(pages()).toBe(before);
});
