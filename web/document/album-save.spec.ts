/*
 * Builds save requests for a book and a print order and checks the fields that the shop counts and
 * stores. A shared helper fills in the fixed values, so each test passes only the project, the
 * product and what it varies.
 */
import { describe, expect, it } from 'vitest';
import { albumSaveRequest } from './album-save';
import type { Project } from './project';
import { testContext, testHolder, testPhoto, testProduct, testProject } from './testing';

describe('request that saves a project', () => {
  const save = (project: Project, preview: string, thumbnail?: string, appVersion?: string) =>
    albumSaveRequest({
      project,
      thumbnail,
      appVersion,
      projectName: 'Sommer',
      xml: '<template>ä</template>',
      editor: 'VIREO-PRO',
      context: testContext(preview, { photo: photoOf }),
      platform: 'DesktopLin',
      shellVersion: '4.1.0',
      clientSaveTime: 1767168000,
      isUploading: true,
    });
  // A photo without an ID is listed by its name, hence "7,PHOTO_new" below.
  const photoOf = (image: string) => testPhoto(image, { ID: image === 'PHOTO_new' ? '' : '7' });
  const photos = ['PHOTO_a', 'PHOTO_new'];
  const holders = [testHolder({ currentImageName: 'PHOTO_a' }), testHolder({ currentImageName: 'PHOTO_a' })];

  it('counts the printed pages of a book, and each photo once', () => {
    // The same photo is placed four times, twice on each of two pages, but is one image. A book
    // counts as one print.
    const project = { ...testProject(testProduct('PHOTOBOOK'), [], holders, holders, []), photos };
    expect(save(project, 'PHOTOBOOK', 'JPEG')).toMatchObject({
      numberOfPages: 4,
      totalImages: 1,
      totalPrints: 1,
      projectImages: '7,PHOTO_new',
      coverCode: 'HARD',
      appVersion: 'VIREO-PRO_DesktopLin 4.1.0',
      clientSaveTime: '1767168000',
      uploadInProgress: 'Yes',
      fileindex: ['frontcover', '1'],
      albumXml: btoa('<template>Ã¤</template>'),
    });
  });

  it("counts the photos of the simple editor's projects as prints, whatever saves them", () => {
    const other = testHolder({ currentImageName: 'PHOTO_new' });
    const project = testProject(testProduct('PHOTOBOOK'), [], [...holders, other]);
    // `appVersion` takes precedence over the editor, so the two different photos are also reported
    // as two prints instead of one.
    expect(save(project, 'PHOTOBOOK', undefined, 'VIREO-LITE_WEB').totalPrints).toBe(2);
  });

  it('names the other formats of a print order, and leaves out a missing thumbnail', () => {
    const [page] = testProject(testProduct('PRINT'), holders).pages;
    // The order's first project is the saved one. This makes it the master, and only "other" is
    // listed as related.
    const packageIds = ['PROJECT', 'other'].map((projectId) => ({ projectId, productCode: 'P' }));
    // One page printed three times gives one image and three prints.
    const project: Project = { pages: [{ ...page!, quantity: 3 }], photos, orientation: 'landscape', packageIds };
    const request = save(project, 'PRINT');
    expect(request).toMatchObject({
      numberOfPages: 1,
      totalImages: 1,
      totalPrints: 3,
      masterProject: true,
      lastsequencetype: '',
      relatedAlbumID: [{ AlbumId: 'other', productCode: 'P' }],
    });
    // The field must be absent altogether, not just empty.
    expect(request).not.toHaveProperty('byteArrayImage');
  });
});
