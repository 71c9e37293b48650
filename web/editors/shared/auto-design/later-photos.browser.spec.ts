/*
 * Calls `offerLaterPhotos` on a calendar whose pages are all filled, and records the answers
 * offered by the question, or `undefined` if none is asked.
 */
import { expect, it } from 'vitest';
import { testHolder, testPhoto, testProduct, testProject } from '#web/document/testing';
import { testSession } from '../testing';
import { offerLaterPhotos } from './later-photos';

it.each([
  [11, undefined],
  [12, ['by-hand', 'anew', 'among']],
])('asks whether %i photos added to a full calendar with 12 months replace the others: %o', async (count, answers) => {
  const product = testProduct('WALLCALENDAR');
  const filled = Array.from({ length: 13 }, () => [testHolder({ currentImageName: 'PHOTO_old' })]);
  const project = testProject(product, ...filled);
  const photos = Array.from({ length: count }, (_, index) => testPhoto(`PHOTO_${index}`));
  let offered: readonly string[] | undefined;
  const session = testSession({
    ask: ({ buttons }: { buttons: readonly { answer: string }[] }) => {
      offered = buttons.map(({ answer }) => answer);
      // This answer ends `offerAnother` without designing or placing anything.
      return Promise.resolve('by-hand');
    },
    editor: { project: () => project },
    kind: { steps: [] },
    modals: { hasOpenModals: () => false },
    photos: { photo: (image: string) => photos.find(({ Image }) => Image === image), uses: () => new Map([['a', 1]]) },
    product: () => product,
  });
  await offerLaterPhotos(session, photos);
  expect(offered).toEqual(answers);
});
