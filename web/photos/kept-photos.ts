import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { PhotoRecord } from '#web/document/photo-record';
import { type Selected, selectionOf, tick } from './library/selection';

const storageKey = 'keptPhotos';

/** Photos of the library that the customer has put aside for a product. They stay until this window is closed. */
@Injectable({ providedIn: 'root' })
export class KeptPhotos {
  private readonly user = inject(UserSessionService).user;
  private readonly kept = signal<Selected>(this.restored());
  readonly selected = this.kept.asReadonly();
  readonly photos = computed(() => [...this.kept().values()]);

  constructor() {
    const owner = computed(() => this.user()?.auth);
    let before = owner();
    effect(() => {
      const now = owner();
      if (now !== before) untracked(() => this.clear());
      before = now;
    });
    effect(() => {
      const photos = this.photos().map((photo) => ({ ...photo, exif: undefined }));
      sessionStorage.setItem(storageKey, JSON.stringify({ owner: untracked(owner), photos }));
    });
  }

  keep(photos: readonly PhotoRecord[]): void {
    this.kept.update((kept) => tick(kept, photos, true));
  }

  drop(photos: readonly PhotoRecord[]): void {
    this.kept.update((kept) => tick(kept, photos, false));
  }

  toggle(photo: PhotoRecord): void {
    if (this.kept().has(photo.Image)) this.drop([photo]);
    else this.keep([photo]);
  }

  /** Puts others in place of all of them, or the same ones in another order. */
  set(photos: readonly PhotoRecord[]): void {
    this.kept.set(selectionOf(photos));
  }

  /** Puts changed photos in the place of those that are kept. */
  replace(photos: readonly PhotoRecord[]): void {
    const news = selectionOf(photos);
    if (photos.some(({ Image }) => this.kept().has(Image)))
      this.set(this.photos().map((photo) => news.get(photo.Image) ?? photo));
  }

  /** Code of the project that the photos are on their way to; an editor takes them out when it has opened it. */
  readonly destination = signal<string | undefined>(undefined);

  clear(): void {
    this.destination.set(undefined);
    this.kept.set(new Map());
  }

  /** What was put aside before the page was loaded anew, by the same customer. */
  private restored(): Selected {
    try {
      const { owner, photos } = JSON.parse(sessionStorage.getItem(storageKey) ?? '') as {
        owner?: string;
        photos: PhotoRecord[];
      };
      return owner && owner === this.user()?.auth ? selectionOf(photos) : new Map();
    } catch {
      return new Map();
    }
  }
}
