/*
 * Runs `reportMissingPhotos` against a stubbed session with fake timers and checks two results:
 * the messages shown and the photos left in the project. Both cases start from the same three
 * missing photos and differ only in `isShared`, which decides whether the shop is polled before
 * anything is reported.
 */
import { computed, signal } from '@angular/core';
import { afterEach, expect, test, vi } from 'vitest';
import type { Photo, Project } from '#web/document/project';
import { testPhoto } from '#web/document/testing';
import { PhotoStore } from '#web/photos/photo-store';
import { testSession } from '../testing';
import { reportMissingPhotos } from './lost-on-the-way';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** One photo on a page and two others, all uploading when the project was saved. The shop has none of them yet. */
const [placed, next, last] = ['PHOTO_a.jpg', 'PHOTO_b.jpg', 'PHOTO_c.jpg'] as const;

test.each([
  ['waits for a friend’s photos while they arrive', 'Yes', [['photos_never_arrived', 1]]],
  [
    'reports missing photos of a single customer at once',
    'No',
    [
      ['photos_missing', 'sea.jpg'],
      ['photos_never_arrived', 2],
    ],
  ],
])('%s', async (_, isShared, expected) => {
  vi.useFakeTimers();
  // Noted as lost when the page was left, but it arrived after all.
  const noted = [{ Image: 'PHOTO_there.jpg', albumCode: 'book', imageName: 'there.jpg' }];
  vi.stubGlobal('sessionStorage', { getItem: () => JSON.stringify(noted), setItem: () => {} });
  const onPage = { elementType: 'image', currentImageName: placed, OriginalImageName: 'sea.jpg' } as Photo;
  const project = signal({ photos: [placed, next, last], pages: [{ objects: [onPage] }] } as unknown as Project);
  const photos = new PhotoStore(project);
  photos.put(testPhoto('PHOTO_there.jpg'));
  const told: unknown[] = [];
  const arrivals = [[placed], [placed, next]];
  const session = testSession({
    albumCode: signal('book'),
    photos,
    user: { isUploading: () => false },
    toasts: { error: (text: string, { value1 }: { value1: unknown }) => told.push([text.split('.')[1], value1]) },
    editor: {
      project,
      unsaved: computed(() => false),
      amend: (change: (before: Project) => Project) => project.update(change),
      markSaved: () => {},
    },
    shop: {
      getMyProjectList: async () => ({
        success: true,
        data: [{ albumCode: 'book', isShared }],
      }),
      // The first poll delivers `placed`, the second adds `next`, and later ones repeat that list.
      // The third therefore brings nothing new, which ends the waiting.
      getprojectImages: async () => ({
        success: true,
        data: (arrivals.shift() ?? [placed, next]).map((Image) => ({ Image })),
      }),
    },
  });

  const telling = reportMissingPhotos(session);
  if (isShared === 'Yes') {
    // Polls come 60 seconds apart, so two have run after 150 seconds and both brought a photo. The
    // third, at 180 seconds, falls into the next advance.
    await vi.advanceTimersByTimeAsync(150_000);
    expect(told).toEqual([]);
    await vi.advanceTimersByTimeAsync(60_000);
  }
  await telling;
  expect(told).toEqual(expected);
  // Without waiting, `placed` stays although the shop lacks it, because a page uses it. Only
  // `next` and `last` are dropped.
  expect(project().photos).toEqual(isShared === 'Yes' ? [placed, next] : [placed]);
});
