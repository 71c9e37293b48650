import { computed, effect, inject, Injectable } from '@angular/core';
import { keptForCustomer } from '#web/api/session/kept-for-customer';
import { type Identity, isSameCustomer } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import type { PhotoRecord } from '#web/document/photo-record';
import { type Selected, selectionOf, tick } from './library/selection';
import { isInUsualOrder } from './my-photos/photo-order';
import { maxPhotosAllowed } from './photo-store';
import { isSureAboutPhotos } from './sure-about-photos';

const storageKey = 'keptPhotos';

/**
 * Photos of the library that the customer has set aside for a product. Every new project gets them, whichever page it
 * is started from. They are kept until a project with them is saved, the customer gives them up, or this window is
 * closed, also while the customer signs in again after a pause.
 */
@Injectable({ providedIn: 'root' })
export class KeptPhotos {
  private readonly customer = inject(UserSessionService);
  private readonly ask = inject(ASK);
  private readonly kept = keptForCustomer<Selected>(new Map());
  readonly selected = this.kept.asReadonly();
  readonly photos = computed(() => [...this.kept().values()]);
  /**
   * Code of the project that the photos are for. An editor adds them when it has opened that project, and clears them
   * once it is saved.
   */
  readonly destination = keptForCustomer<string | undefined>(undefined);
  private readonly arranged = keptForCustomer(false);
  /** Whether the customer has put the photos into an order of their own. */
  readonly isArranged = this.arranged.asReadonly();

  constructor() {
    const { owner } = this.customer;
    const stored = storedFor(owner());
    this.kept.set(selectionOf(stored.photos));
    this.arranged.set(stored.isArranged);
    this.destination.set(stored.destination);
    effect(() => {
      const photos = this.photos().map((photo) => ({ ...photo, exif: undefined }));
      const { userId, Email, userType } = owner() ?? {};
      const kept: Stored = { photos, isArranged: this.arranged(), destination: this.destination() };
      sessionStorage.setItem(storageKey, JSON.stringify({ owner: { userId, Email, userType }, ...kept }));
    });
  }

  keep(photos: readonly PhotoRecord[]): void {
    // Photos of an album keep its order.
    this.arranged.update((isArranged) => (isArranged && this.kept().size > 0) || !isInUsualOrder(photos));
    // With other photos, the customer has something else in mind.
    this.destination.set(undefined);
    this.kept.update((kept) => tick(kept, this.withoutGuest(photos), true));
  }

  /**
   * Removes the number of a guest from their own photos, which get another owner as soon as the guest signs in. Photos
   * without an uploader count as the customer's own.
   */
  private withoutGuest(photos: readonly PhotoRecord[]): readonly PhotoRecord[] {
    const guest = this.customer.isGuest() && this.customer.user()?.userId;
    return photos.map((photo) => (guest && photo.uploader === guest ? { ...photo, uploader: undefined } : photo));
  }

  drop(photos: readonly PhotoRecord[]): void {
    this.kept.update((kept) => tick(kept, photos, false));
  }

  toggle(photo: PhotoRecord): void {
    if (this.kept().has(photo.Image)) this.drop([photo]);
    else this.keep([photo]);
  }

  /** Replaces all photos that are set aside. */
  set(photos: readonly PhotoRecord[]): void {
    this.kept.set(selectionOf(photos));
  }

  /** Changes the order of the photos. */
  arrange(photos: readonly PhotoRecord[]): void {
    this.set(photos);
    this.arranged.set(!isInUsualOrder(photos));
  }

  /** Updates the records of photos that are set aside. */
  replace(photos: readonly PhotoRecord[]): void {
    const updated = selectionOf(this.withoutGuest(photos));
    if (photos.some(({ Image }) => this.kept().has(Image)))
      this.set(this.photos().map((photo) => updated.get(photo.Image) ?? photo));
  }

  /** Asks whether to continue with fewer photos if a project can't have all of them. Returns false if not. */
  async fitInProject(): Promise<boolean> {
    const photos = this.photos();
    if (photos.length <= maxPhotosAllowed) return true;
    const answer = await this.ask({
      title: 'web.myphotos_selected_photo_count_title',
      text: 'web.myphotos_most_photos',
      values: { d: maxPhotosAllowed },
      buttons: [
        { answer: 'change', text: 'web.myphotos_selected_max_photo_count_cancel_cta_text' },
        { answer: 'fewer', text: 'web.myphotos_selected_max_photo_count_ok_cta_text' },
      ],
    });
    if (answer === 'fewer') this.set(photos.slice(0, maxPhotosAllowed));
    return answer === 'fewer';
  }

  /**
   * Takes photos out again. Asks only if there are several: a single photo is quickly set aside again, but several took
   * time to find. Returns false if the customer cancels.
   */
  async giveUp(photos: readonly PhotoRecord[] = this.photos()): Promise<boolean> {
    const [text, ok] = ['web.myphotos_drop_photos', 'web.myphotos_contextual_remove'] as const;
    if (photos.length > 1 && !(await isSureAboutPhotos(this.ask, text, photos.length, ok))) return false;
    if (photos.length < this.kept().size) this.drop(photos);
    else this.clear();
    return true;
  }

  clear(): void {
    this.destination.set(undefined);
    this.arranged.set(false);
    this.kept.set(new Map());
  }
}

interface Stored {
  readonly photos: readonly PhotoRecord[];
  readonly isArranged: boolean;
  readonly destination?: string;
}

/** Returns the photos that the same customer had set aside before the page was reloaded. */
function storedFor(customer: Identity | null): Stored {
  const nothing: Stored = { photos: [], isArranged: false };
  try {
    const { owner, ...stored } = JSON.parse(sessionStorage.getItem(storageKey) ?? '') as Stored & { owner: Identity };
    return owner.userType && isSameCustomer(owner, customer) ? stored : nothing;
  } catch {
    return nothing;
  }
}
