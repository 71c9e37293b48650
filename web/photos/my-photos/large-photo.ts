import { effect, inject, Injectable, linkedSignal, type Signal, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import type { PhotoRecord } from '#web/document/photo-record';
import { LibraryStore } from '../library/library-store';
import { queryOf } from './view';

/** Photos that fill the window one after the other. */
export interface Looked {
  readonly photos: readonly PhotoRecord[];
  readonly index: number;
}

/** The photo that fills the window, for as long as the address names one, and the day whose list it stands in. */
@Injectable()
export class LargePhoto {
  private readonly store = inject(LibraryStore);
  private readonly router = inject(Router);
  private image: Signal<string | undefined> = signal(undefined);
  /** Nothing while the list fills the window. */
  readonly looked = linkedSignal<{ image?: string; lists: readonly (readonly PhotoRecord[])[] }, Looked | undefined>({
    source: () => ({
      image: this.image(),
      lists: this.store.shown().flatMap(({ photos }) => (photos ? [photos] : [])),
    }),
    computation: ({ image, lists }, before) =>
      (image && (find(image, lists) ?? nextOf(before?.value, lists))) || undefined,
  });

  /** Begins to follow the address, for as long as the calling screen lives. */
  follow(image: Signal<string | undefined>, day: Signal<string | undefined>): void {
    this.image = image;
    // The photo's day has to be there, though nobody scrolled to it.
    effect(() => {
      const id = image() && day();
      if (id && this.store.state() === 'there') untracked(() => void this.store.load([{ id, count: 0 }]));
    });
    // Where the photo was taken away, the address goes on to the next one as well.
    effect(() => {
      const looked = this.looked();
      const photo = looked?.photos[looked.index];
      if (photo && photo.Image !== image()) untracked(() => this.goOn(photo));
    });
  }

  open(photo: PhotoRecord, day?: string): void {
    const queryParams = queryOf(this.store.view(), photo.Image, this.store.isTimeline() ? day : undefined);
    void this.router.navigate([], { queryParams });
  }

  /** Going back from a photo leads to the list, however many were looked at. */
  goOn({ Image: photo }: PhotoRecord): void {
    void this.router.navigate([], { queryParams: { photo }, queryParamsHandling: 'merge', replaceUrl: true });
  }

  close(): void {
    // Whoever goes back or elsewhere is on the way already.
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

/** The photo after one that was taken away: the one behind it, after the last one the first that is left. */
function nextOf(before: Looked | undefined, lists: readonly (readonly PhotoRecord[])[]): Looked | undefined {
  const { photos = [], index = 0 } = before ?? {};
  for (const { Image } of [...photos.slice(index + 1), ...photos.slice(0, index)]) {
    const next = find(Image, lists);
    if (next) return next;
  }
  return undefined;
}
