import { computed, type Signal, signal } from '@angular/core';
import { photoUses } from '#web/document/changes';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Project } from '#web/document/project';

/** No computer can handle a project with more photos. */
export const maxPhotosAllowed = 2000;

/**
 * The photos of an open project by their `Image`. Only this store changes the records; the upload queue just reports.
 * How often a photo is used is derived from the pages, never counted up and down.
 */
export class PhotoStore {
  private readonly records = signal<ReadonlyMap<string, PhotoRecord>>(new Map());
  readonly photos: Signal<readonly PhotoRecord[]> = computed(() => [...this.records().values()]);
  readonly uses: Signal<ReadonlyMap<string, number>>;

  /**
   * `project` provides the pages for `uses`. It isn't called before `uses` is read, because an editor is created after
   * its photos. Without a project, no photo counts as used.
   */
  constructor(project?: () => Project) {
    this.uses = computed(() => (project ? photoUses(project()) : new Map()));
  }

  /** Returns the photo with this name, or undefined if the customer's library no longer has it. */
  photo(image: string): PhotoRecord | undefined {
    return this.records().get(image);
  }

  /** The photos of a project, in its order. */
  of({ photos }: Pick<Project, 'photos'>): readonly PhotoRecord[] {
    return photos.flatMap((image) => this.photo(image) ?? []);
  }

  /** Adds photos, or replaces those with the same name. */
  put(...photos: readonly PhotoRecord[]): void {
    if (photos.length)
      this.records.update((known) => new Map([...known, ...photos.map((each) => [each.Image, each] as const)]));
  }

  update(image: string, changes: Partial<Omit<PhotoRecord, 'Image'>>): void {
    this.updateAll(new Map([[image, changes]]));
  }

  /** Changes several photos at once, because every change redraws the lists. */
  updateAll(changes: ReadonlyMap<string, Partial<Omit<PhotoRecord, 'Image'>>>): void {
    const changed = [...changes].flatMap(([image, fields]) => {
      const photo = this.photo(image);
      return photo ? { ...photo, ...fields } : [];
    });
    this.put(...changed);
  }

  remove(images: readonly string[]): void {
    const gone = new Set(images);
    this.records.update((known) => new Map([...known].filter(([image]) => !gone.has(image))));
  }
}
