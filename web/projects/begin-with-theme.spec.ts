/*
 * Applies a theme with a single spread to a new project and follows its photo to three places: the
 * pages, the project's own list and the photo store.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { photoUses } from '#web/document/changes';
import { newProject } from '#web/document/new-project';
import { testContext } from '#web/document/testing';
import { PhotoStore } from '#web/photos/photo-store';
import { beginWithTheme } from './begin-with-theme';

it('shows the photos of a theme in a new project, and adds them to it', async () => {
  const context = testContext('PHOTOBOOK');
  // The design refers to its photo by id: `src` 7 leads to the loaded image with ID 7, and the
  // project then uses that image's name, SEA.jpg.
  const photo = { type: 'image', cl: true, src: '7', x: 1, y: 1, w: 5, h: 5 };
  const half = { w: 21, h: 21, b: 0.3, elements: [photo] };
  const design = { ID: '1', layoutType: 'spread', isDefault: 'Yes', isDesignSet: 'Yes', status: 'Active' };
  const shop = {
    getIdPageList: async () => ({
      success: true,
      data: [{ ...design, json: JSON.stringify({ left: half, right: { ...half, elements: [] } }) }],
    }),
    loadImagesByIds: async () => ({ success: true, images: [{ Image: 'SEA.jpg', ID: 7, albumCode: 'A' }] }),
  } as unknown as DataService;
  const photos = new PhotoStore();
  const project = await beginWithTheme(shop, photos, newProject(context), context.product, { themeId: '102' });
  // The photo counts as uploaded, although nothing was sent, because the shop has it already.
  expect([[...photoUses(project).keys()], project.photos, photos.photo('SEA.jpg')?.upload]).toEqual([
    ['SEA.jpg'],
    ['SEA.jpg'],
    'done',
  ]);
});
