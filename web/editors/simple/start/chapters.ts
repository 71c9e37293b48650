import { computed, type Signal, signal } from '@angular/core';
import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import type { PhotoRecord } from '#web/document/photo-record';

export interface PhotoChapter {
  /** Empty for the last group, which holds the photos without a chapter. */
  readonly id: string;
  readonly title: string;
  readonly photos: readonly PhotoRecord[];
}

/** The chapters of a book. Each photo is in one chapter or in none. */
export class Chapters {
  private readonly known = signal<readonly (Omit<PhotoChapter, 'photos'> & { readonly images: readonly string[] })[]>(
    [],
  );
  readonly all = computed<readonly PhotoChapter[]>(() => {
    const loose = new Map(this.photos().map((photo) => [photo.Image, photo]));
    const chapters = this.known().map(({ images, ...chapter }) => ({
      ...chapter,
      photos: images.flatMap((image) => {
        const photo = loose.get(image);
        loose.delete(image);
        return photo ?? [];
      }),
    }));
    return [...chapters, { id: '', title: '', photos: [...loose.values()] }];
  });

  /** Photos without a chapter keep the order of `photos`. */
  constructor(
    private readonly photos: Signal<readonly PhotoRecord[]>,
    former: Wish['chapters'] = [],
  ) {
    this.known.set(former.map((chapter) => ({ ...chapter, id: crypto.randomUUID() })));
  }

  /** The chapters with photos. Photos without a chapter aren't listed, so that later ones join them. */
  made(): NonNullable<Wish['chapters']> {
    return this.all()
      .filter(({ id, photos }) => id && photos.length)
      .map(({ title, photos }) => ({ title: title.trim(), images: photos.map(({ Image }) => Image) }));
  }

  add(): void {
    this.known.update((chapters) => [...chapters, { id: crypto.randomUUID(), title: '', images: [] }]);
  }

  /** Removes a chapter. Its photos are then without a chapter. */
  remove(id: string): void {
    this.known.update((chapters) => chapters.filter((chapter) => chapter.id !== id));
  }

  rename(id: string, title: string): void {
    this.known.update((chapters) => chapters.map((chapter) => (chapter.id === id ? { ...chapter, title } : chapter)));
  }

  /** Moves photos to a position in a chapter, by default to its end. An empty `id` takes them out of their chapters. */
  move(images: readonly string[], id: string, place = Infinity): void {
    const moving = new Set(images);
    this.known.update((chapters) =>
      chapters.map((chapter) => {
        const others = chapter.images.filter((image) => !moving.has(image));
        return { ...chapter, images: chapter.id === id ? others.toSpliced(place, 0, ...images) : others };
      }),
    );
  }
}
