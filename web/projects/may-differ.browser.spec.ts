/*
 * Stores a new canvas as XML and compares it with a product whose width varies, or after an
 * attribute has been cut out.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { textLayout } from '#web/canvas/texts/text-layout';
import { newProject } from '#web/document/new-project';
import { testContext } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { mayDiffer } from './may-differ';

// The columns are the width that the shop reports, the text removed from the XML, and the expected
// answer. Without the `form` attribute, `isOlder` already decides, before the shop is asked.
it.each([
  ['a canvas', '21', '', false],
  ['a canvas that an older program has stored', '21', ' form="canvas"', true],
  ['a copy as a larger canvas', '30', '', true],
])('knows whether the shop prints what is shown: %s', async (_, Width, leftOut, differs) => {
  const context = testContext('CANVAS');
  const xml = writeProject(newProject(context), context, textLayout);
  const details = { preview: 'CANVAS', Width, Height: '21', Bleed: '0.3' };
  const shop = { getEditorProductDetail: async () => ({ success: true, data: [details] }) } as unknown as DataService;
  const album = { albumCode: context.albumCode, productCode: 'CANVAS' };
  expect(await mayDiffer(shop, album, xml.replace(leftOut, ''))).toBe(differs);
});
