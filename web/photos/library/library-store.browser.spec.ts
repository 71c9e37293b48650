/*
 * Checks a range click in `LibraryStore` while a day inside the range is still being fetched. A
 * fake library withholds that day's photos until the test releases them, so both the pending state
 * and the final order can be observed.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { Toasts } from '#web/core/toasts';
import { testPhoto } from '#web/document/testing';
import { LibraryStore } from './library-store';
import { PhotoLibrary, type Shelf } from './photo-library';

it('says that a range is still loading, and ticks all of its photos in their order', async () => {
  let arrive = () => {};
  const slow = new Promise<void>((resolve) => (arrive = resolve));
  const library = {
    days: async () => ['2024-03-03', '2024-02-02', '2024-01-01'].map((date) => ({ date, count: 1 })),
    photos: async (shelf: Shelf) => {
      const day = 'day' in shelf ? shelf.day : '';
      if (day === '2024-02-02') await slow;
      return [testPhoto(day)];
    },
  };
  TestBed.configureTestingModule({
    providers: [LibraryStore, { provide: PhotoLibrary, useValue: library }, { provide: Toasts, useValue: undefined }],
  });
  const store = TestBed.inject(LibraryStore);
  await store.show({ kind: 'taken' });
  const [first, middle, last] = store.groups();
  await store.load([first!, last!]);
  // The day between has come into view, but its photos aren't there yet.
  void store.load([middle!]);
  store.click(testPhoto(first!.id));
  store.click(testPhoto(last!.id), true);
  expect(store.isTicking()).toBe(true);
  arrive();
  await expect.poll(() => store.isTicking()).toBe(false);
  // The second click ticks its photo at once, before the middle one has arrived. `tickRange` must
  // take it out of the map and add it again, or the middle photo would come last.
  expect([...store.selected().keys()]).toEqual([first!.id, middle!.id, last!.id]);
});
