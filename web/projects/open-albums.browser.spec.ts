import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { textLayout } from '#web/canvas/texts/text-layout';
import { checkOrder } from '#web/document/order-check';
import { testContext, testProject, testText } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { PhotoStore } from '#web/photos/photo-store';
import { openAlbum } from './open-albums';

it('finds the unwritten texts of a stored project', async () => {
  const context = testContext('CANVAS', { form: 'simple', newText: 'Texte' });
  const project = testProject(context.product, [testText('', { pt: context.newText })]);
  const text = writeProject(project, context, textLayout);
  const { width, height, bleed } = context.product;
  const details = { preview: 'CANVAS', Width: String(width), Height: String(height), Bleed: String(bleed) };
  const shop = {
    showpreview: async () => ({ success: true }),
    getEditorProductDetail: async () => ({ success: true, data: [details] }),
    getMyProjectDetail: async () => ({ success: true, data: {} }),
    getProjectXml: async () => ({ success: true, text }),
    getprojectImages: async () => ({ success: true, data: [] }),
  } as unknown as DataService;
  const album = await openAlbum(shop, { albumCode: 'A', productCode: 'CANVAS' }, new PhotoStore());
  expect(typeof album === 'object' && checkOrder([album])).toMatchObject([{ case: 'blankTxt' }, { case: 'emptyPage' }]);
});
