import { computed, effect, inject, Injectable } from '@angular/core';
import { keptForCustomer } from '#web/api/session/kept-for-customer';
import { type Identity, isSameCustomer } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { PhotoRecord } from '#web/document/photo-record';
import { type Selected, selectionOf, tick } from './library/selection';

const storageKey = 'keptPhotos';

/**
 * Photos of the library that the customer has set aside for a product. They are kept until this window is closed, also
 * while the customer signs in again after a pause.
 */
@Injectable({ providedIn: 'root' })
export class KeptPhotos {
  private readonly kept = keptForCustomer<Selected>(new Map());
  readonly selected = this.kept.asReadonly();
  readonly photos = computed(() => [...this.kept().values()]);
  /** Code of the project that the photos are for. An editor takes them when it has opened that project. */
  readonly destination = keptForCustomer<string | undefined>(undefined);

  constructor() {
    const { owner } = inject(UserSessionService);
    this.kept.set(storedFor(owner()));
    effect(() => {
      const photos = this.photos().map((photo) => ({ ...photo, exif: undefined }));
      const { userId, Email, userType } = owner() ?? {};
      sessionStorage.setItem(storageKey, JSON.stringify({ owner: { userId, Email, userType }, photos }));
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

  /** Replaces all photos that are set aside, or changes their order. */
  set(photos: readonly PhotoRecord[]): void {
    this.kept.set(selectionOf(photos));
  }

  /** Updates the records of photos that are set aside. */
  replace(photos: readonly PhotoRecord[]): void {
    const news = selectionOf(photos);
    if (photos.some(({ Image }) => this.kept().has(Image)))
      this.set(this.photos().map((photo) => news.get(photo.Image) ?? photo));
  }

  clear(): void {
    this.destination.set(undefined);
    this.kept.set(new Map());
  }
}

/** Returns the photos that the same customer had set aside before the page was reloaded. */
function storedFor(customer: Identity | null): Selected {
  try {
    const { owner, photos } = JSON.parse(sessionStorage.getItem(storageKey) ?? '') as {
      owner: Identity;
      photos: PhotoRecord[];
    };
    return owner.userType && isSameCustomer(owner, customer) ? selectionOf(photos) : new Map();
  } catch {
    return new Map();
  }
}
