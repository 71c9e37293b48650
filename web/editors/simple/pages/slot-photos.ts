import { computed, signal } from '@angular/core';
import { matchPhotos } from '#web/document/layout/fill-slots';
import type { Layout } from '#web/document/layout/layout-index';
import { type PhotoRecord, photoSize } from '#web/document/photo-record';

interface Choice {
  readonly layout: Layout;
  /** The photo in each slot of the layout. */
  readonly photos: readonly (PhotoRecord | undefined)[];
  /** Photos for which the layout had no slot. */
  readonly others: readonly PhotoRecord[];
}

/** The photos that the customer has put into the slots of a layout, with undo and redo. */
export class SlotPhotos {
  private readonly steps = signal<readonly Choice[]>([]);
  private readonly place = signal(0);
  readonly now = computed(() => this.steps()[this.place()]!);
  readonly canUndo = computed(() => this.place() > 0);
  readonly canRedo = computed(() => this.place() < this.steps().length - 1);
  /** Photos that leave the page with this layout. They return with a layout that has more slots. */
  readonly withoutSlot = computed(() => {
    const { others, photos } = this.now();
    return others.filter((photo) => !photos.includes(photo));
  });
  /** Index of the slot that gets the next photo. */
  readonly active = signal(0);

  constructor(layout: Layout, photos: Choice['photos']) {
    this.steps.set([{ layout, photos, others: [] }]);
    this.toEmpty();
  }

  step(by: 1 | -1): void {
    this.place.update((place) => place + by);
    this.toEmpty();
  }

  /** Changes the layout. The photos move to the new slots as far as there are enough. */
  useLayout(layout: Layout): void {
    const { photoCount } = layout;
    const all = [...this.now().photos.filter((photo) => photo !== undefined), ...this.withoutSlot()];
    const photos = Array.from({ length: photoCount }, (_, slot) => all[slot]);
    this.change({ layout, photos, others: all.slice(photoCount) });
  }

  put(photo: PhotoRecord | undefined, slot = this.active()): void {
    this.change({ ...this.now(), photos: this.now().photos.with(slot, photo) });
  }

  swap(one: number, other: number): void {
    const { photos } = this.now();
    if (one !== other) this.change({ ...this.now(), photos: photos.with(one, photos[other]).with(other, photos[one]) });
  }

  /** Fills the empty slots with unused photos of a matching shape. */
  fill(all: readonly PhotoRecord[]): void {
    const { layout, photos } = this.now();
    const used = new Set(photos.map((photo) => photo?.Image));
    const left = all.filter(({ Image }) => !used.has(Image));
    const slots = layout.elements.filter(({ type }) => type === 'image');
    const empty = slots.flatMap((_, slot) => (photos[slot] ? [] : slot));
    const matched = matchPhotos(
      empty.map((slot) => ({ width: slots[slot]!.w, height: slots[slot]!.h })),
      left.map(photoSize),
    );
    const found = new Map(empty.map((slot, index) => [slot, left[matched[index] ?? -1]]));
    this.change({ ...this.now(), photos: photos.map((photo, slot) => photo ?? found.get(slot)) });
  }

  clear(): void {
    this.change({ ...this.now(), photos: this.now().photos.map(() => undefined), others: [] });
  }

  private change(choice: Choice): void {
    this.steps.update((steps) => [...steps.slice(0, this.place() + 1), choice]);
    this.place.set(this.steps().length - 1);
    this.toEmpty();
  }

  private toEmpty(): void {
    const empty = this.now().photos.findIndex((photo) => !photo);
    this.active.update((active) => (empty < 0 ? Math.min(active, this.now().photos.length - 1) : empty));
  }
}
