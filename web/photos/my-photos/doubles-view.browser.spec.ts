/*
 * Runs `tickSurplus` against a hand-made store and checks which of three matching photos gets
 * ticked. The fakes have just the members that this path reads, so they must grow if the method
 * starts to use more.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { expect, it } from 'vitest';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { testPhoto } from '#web/document/testing';
import { KeptPhotos } from '../kept-photos';
import { LibraryStore } from '../library/library-store';
import { selectionOf } from '../library/selection';
import { DoublesView } from './doubles-view';
import { TickedPhotos } from './ticked-photos';

it('ticks no duplicates that are set aside or in albums', async () => {
  // Three photos with different IDs but the same name and date, so that they count as duplicates.
  const [first, kept, inAlbum] = Array.from('abc', (Image) =>
    testPhoto(Image, { imageName: 'IMG_1.jpg', imageDate: '2026-08-20 12:00:05' }),
  );
  const store = {
    groups: signal([{ id: '2026-08-20', photos: [first, kept, inAlbum] }]),
    // This copy must stay because of its album and `kept` because it is set aside, which leaves
    // only `first` to tick.
    imagesInAlbums: async () => new Set([inAlbum!.Image]),
    ticked: [] as readonly PhotoRecord[],
    // Records the photos of the latest call and ignores the second argument.
    tick: (photos: readonly PhotoRecord[]) => void (store.ticked = photos),
  };
  TestBed.configureTestingModule({
    providers: [
      DoublesView,
      { provide: LibraryStore, useValue: store },
      { provide: KeptPhotos, useValue: { selected: signal(selectionOf([kept!])) } },
      { provide: TickedPhotos, useValue: {} },
      { provide: Router, useValue: {} },
      { provide: Toasts, useValue: {} },
    ],
  });
  await TestBed.inject(DoublesView).tickSurplus();
  expect(store.ticked).toEqual([first]);
});
