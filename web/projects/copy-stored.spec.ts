/*
 * Copies an order of prints in two formats while the second one fails to save, and expects that
 * nothing of the copy remains. The imitated saving notes the album codes it receives, which are
 * then compared with the deleted ones.
 */
import { expect, it, vi } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { newProject } from '#web/document/new-project';
import { testContext, testProduct } from '#web/document/testing';
import { copyStored } from './copy-stored';
import type { OpenProject } from './open-project';
import type { Saving } from './save-project';

const sent: string[] = [];
vi.mock('./save-project', () => ({
  // `push` returns the new length, so the first call gives 1 and is saved, and the second gives 2
  // and stays unanswered.
  saveProject: async (_: unknown, { context }: Saving) => ({
    kind: sent.push(context.albumCode) < 2 ? 'saved' : 'unanswered',
  }),
}));
vi.mock('./open-albums', () => ({
  openAlbums: async () =>
    ['10x15', '13x18'].map((productCode) => {
      const context = testContext('PRINT', {
        albumCode: productCode,
        product: testProduct('PRINT', { productCode }),
      });
      return { project: newProject(context), context } as OpenProject;
    }),
}));

it("leaves no partial copy of prints when a format can't be saved", async () => {
  const deleted: string[] = [];
  const shop = {
    getMyProjectDetail: async () => ({ success: true, data: { relatedAlbumID: [{ isDeleted: 'No' }] } }),
    showpreview: async () => ({ success: true, data: { allowDuplicate: 'Yes' } }),
    deleteProject: async ({ projectId }: { projectId: string }) => deleted.push(projectId),
  } as unknown as DataService;
  const copy = await copyStored(shop, { albumCode: '10x15', productCode: '10x15' }, { projectName: 'Copy' });
  expect(copy.albumCode).toBeUndefined();
  expect(sent).toHaveLength(2);
  // The unanswered format is deleted too, since a missing answer doesn't prove that the shop
  // stored nothing.
  expect(deleted).toEqual(sent);
});
