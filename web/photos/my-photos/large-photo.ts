import { effect, inject, Injectable, linkedSignal, type Signal, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import type { PhotoRecord } from '#web/document/photo-record';
import { LibraryStore } from '../library/library-store';
import { queryOf } from './view';

/** The photos of the full-window viewer, and the index of the one it shows. */
export interface Looked {
  readonly photos: readonly PhotoRecord[];
  readonly index: number;
}

/** The photo in the full-window viewer. The page's address contains the photo and the day of the list it belongs to. */
@Injectable()
export class LargePhoto {
  private readonly store = inject(LibraryStore);
  private readonly router = inject(Router);
  private image: Signal<string | undefined> = signal(undefined);
  /** Undefined while no photo is open. */
  readonly looked = linkedSignal<{ image?: string; lists: readonly (readonly PhotoRecord[])[] }, Looked | undefined>({
    source: () => ({
      image: this.image(),
      lists: this.store.shown().flatMap(({ photos }) => (photos ? [photos] : [])),
    }),
    computation: ({ image, lists }, before) =>
      (image && (find(image, lists) ?? nextOf(before?.value, lists))) || undefined,
  });

  /** Starts following the address. Stops when the calling component is destroyed. */
  follow(image: Signal<string | undefined>, day: Signal<string | undefined>): void {
    this.image = image;
    // Loads the photo's day, even if nobody has scrolled to it.
    effect(() => {
      const id = image() && day();
      if (id && this.store.state() === 'there') untracked(() => void this.store.load([{ id, count: 0 }]));
    });
    // If the open photo was removed, the address changes to the next one.
    effect(() => {
      const looked = this.looked();
      const photo = looked?.photos[looked.index];
      if (photo && photo.Image !== image()) untracked(() => this.proceed(photo));
    });
  }

  open(photo: PhotoRecord, day?: string): void {
    const queryParams = queryOf(this.store.view(), photo.Image, this.store.isTimeline() ? day : undefined);
    void this.router.navigate([], { queryParams });
  }

  /** Replaces the entry in the browser's history, so that "back" leads to the list, however many photos were viewed. */
  proceed({ Image: photo }: PhotoRecord): void {
    void this.router.navigate([], { queryParams: { photo }, queryParamsHandling: 'merge', replaceUrl: true });
  }

  close(): void {
    // The viewer also closes when the customer goes back or elsewhere. That navigation must not be replaced.
    if (this.router.currentNavigation()) return;
    const queryParams = { photo: null, day: null };
    void this.router.navigate([], { queryParams, queryParamsHandling: 'merge', replaceUrl: true });
  }
}

function find(image: string, lists: readonly (readonly PhotoRecord[])[]): Looked | undefined {
  for (const photos of lists) {
    const index = photos.findIndex(({ Image }) => Image === image);
    if (index >= 0) return { photos, index };
  }
  return undefined;
}

/** Returns the photo to show after one was removed: the next photo, or after the last one the first that is left. */
function nextOf(before: Looked | undefined, lists: readonly (readonly PhotoRecord[])[]): Looked | undefined {
  const { photos = [], index = 0 } = before ?? {};
  for (const { Image } of [...photos.slice(index + 1), ...photos.slice(0, index)]) {
    const next = find(Image, lists);
    if (next) return next;
  }
  return undefined;
}
