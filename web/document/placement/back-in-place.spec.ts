/*
 * Checks which lost photos `relinkPhotos` replaces with newly chosen files. Each case lists the
 * objects of one page, the files and the image names expected afterwards, and the project's photo
 * list must follow the objects.
 */
import { expect, it } from 'vitest';
import type { PhotoRecord } from '../photo-record';
import type { PageObject, Project } from '../project';
import { relinkPhotos } from './back-in-place';

/**
 * The shape is 3 to 2, the same as the default 300 by 200 pixels of a chosen file. Only
 * proportions are compared, not sizes.
 */
const on = (currentImageName: string, OriginalImageName: string, imageWidth = 3) =>
  ({ elementType: 'image', currentImageName, OriginalImageName, imageWidth, imageHeight: 2 }) as PageObject;
const ground = { elementType: 'background', owner: 'user' } as const;
const chosen = (Image: string, imageName: string, width = 300) =>
  ({ Image, imageName, width, height: 200 }) as PhotoRecord;

// One file serves both objects in the first case because they share an image name. In the last
// case the names differ, so the first match uses up `x` and the second object gets `y`.
it.each([
  ['the same file', [on('lost', 'a.jpg'), on('lost', 'a.jpg')], [chosen('new', 'a.jpg')], ['new', 'new']],
  ['as a background', [{ ...on('PHOTO_1', 'a.jpg'), ...ground }], [chosen('new', 'a.jpg')], ['new']],
  ['another file', [on('lost', 'a.jpg')], [chosen('new', 'b.jpg')], ['lost']],
  ['another photo with the same name', [on('lost', 'a.jpg')], [chosen('new', 'a.jpg', 100)], ['lost']],
  ['a photo that the shop has', [on('there', 'a.jpg')], [chosen('new', 'a.jpg')], ['there']],
  [
    'two with the same name',
    [on('1', 'a.jpg'), on('2', 'a.jpg')],
    [chosen('x', 'a.jpg'), chosen('y', 'a.jpg')],
    ['x', 'y'],
  ],
])('brings lost photos back: %s', (_, objects, came, expected) => {
  const photos = [...new Set(objects.map((object) => (object as { currentImageName: string }).currentImageName))];
  const project = { pages: [{ objects }], photos } as unknown as Project;
  const next = relinkPhotos(project, came, (image) => image === 'there');
  expect(next.pages[0]!.objects).toMatchObject(expected.map((currentImageName) => ({ currentImageName })));
  expect(next.photos).toEqual([...new Set(expected)]);
});
