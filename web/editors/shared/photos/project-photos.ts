import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Project } from '#web/document/project';
import type { Selected } from '#web/photos/library/selection';
import { ProjectSession } from '../project-session';
import { bringPhotos } from './bring-photos';

export type PhotoFilter = 'all' | 'used' | 'unused';

type Sorting = (a: PhotoRecord, b: PhotoRecord) => number;

const isInOrder = (photos: readonly PhotoRecord[], sorting: Sorting): boolean =>
  photos.every((photo, index) => !index || sorting(photos[index - 1]!, photo) <= 0);

/**
 * The photos of the open project for the lists beside its pages, with their filter, their order, and which of them are
 * ticked or new.
 */
@Injectable()
export class ProjectPhotos {
  private readonly session = inject(ProjectSession);
  /** A photo of the library that is being dragged to a page. */
  private lent?: PhotoRecord;
  /** The order in which the customer last sorted the photos. */
  private sorting?: Sorting;

  /** All photos of the project, in the customer's order. */
  readonly all = computed(() => this.session.photos.of(this.session.editor.project()));
  private readonly wantedFilter = signal<PhotoFilter>('all');
  /** Falls back to all photos if none is left that passes the chosen filter. */
  readonly filter = computed(() => (this.all().some((photo) => this.passes(photo)) ? this.wantedFilter() : 'all'));
  readonly shown = computed(() =>
    this.filter() === 'all' ? this.all() : this.all().filter((photo) => this.passes(photo)),
  );

  /** Photos that are ticked to be added together. Cleared when they would go to another place. */
  readonly ticked = linkedSignal<unknown, Selected>({
    source: () => this.session.kind.photoTarget?.name(this.session),
    computation: () => new Map(),
  });

  /** Returns the photo together with all ticked ones, and clears the ticks. */
  withTicked({ Image }: PhotoRecord): readonly PhotoRecord[] {
    const ticked = this.ticked();
    this.ticked.set(new Map());
    return this.all().filter((photo) => photo.Image === Image || ticked.has(photo.Image));
  }

  /** The photos that were added last, in order. Lists scroll to the first of them. */
  readonly newest = signal<readonly string[]>([]);
  private readonly newestImages = computed(() => new Set(this.newest()));

  /**
   * Whether a photo is marked as new. The mark stays until a page shows the photo, and only exists if the project has
   * older photos.
   */
  isNew({ Image }: PhotoRecord): boolean {
    const newestImages = this.newestImages();
    const isUsed = this.session.photos.uses().has(Image);
    return newestImages.has(Image) && !isUsed && this.all().some((photo) => !newestImages.has(photo.Image));
  }

  show(filter: PhotoFilter): void {
    this.wantedFilter.set(filter);
    if (this.filter() === filter) return;
    // No photo passes this filter. Resets it, because the next new photo would otherwise hide all others.
    this.wantedFilter.set('all');
    if (filter === 'used') this.session.toasts.info('toaster.sidepanel_no_used_photos_found');
  }

  private passes({ Image }: PhotoRecord): boolean {
    const filter = this.wantedFilter();
    return filter === 'all' || this.session.shownUses().has(Image) === (filter === 'used');
  }

  /** Adds photos. They stay in the project even after an undo. If the photos are sorted, the new ones are sorted in. */
  add(photos: readonly PhotoRecord[]): void {
    const { editor, photos: known } = this.session;
    const before = new Set(editor.project().photos);
    bringPhotos(this.session, photos);
    const { sorting } = this;
    if (!sorting || photos.every(({ Image }) => before.has(Image))) return;
    editor.amend((project) => {
      const all = known.of(project);
      const former = all.filter(({ Image }) => before.has(Image));
      const isSorted = all.length === project.photos.length && isInOrder(former, sorting);
      return isSorted ? { ...project, photos: all.toSorted(sorting).map(({ Image }) => Image) } : project;
    });
  }

  /** Sorts the photos. If they are already sorted this way, reverses their order. */
  sort(by: 'imageDate' | 'imageName'): void {
    const sorting: Sorting = (a, b) => a[by].localeCompare(b[by], undefined, { numeric: true });
    this.sorting = isInOrder(this.all(), sorting) ? (a, b) => sorting(b, a) : sorting;
    this.order(this.all().toSorted(this.sorting));
  }

  /**
   * Remembers the photo of the library that is being dragged. It becomes part of the project once it is dropped on a
   * page.
   */
  lend(photo: PhotoRecord): void {
    this.lent = photo;
  }

  /** A photo of the project, or the one that is being dragged from the library. */
  known(image: string): PhotoRecord | undefined {
    return this.session.photos.photo(image) ?? (this.lent?.Image === image ? this.lent : undefined);
  }

  /** Removes a photo from the project, unless a page shows it. The photo stays in the customer's library. */
  async remove({ Image }: PhotoRecord): Promise<void> {
    if (this.session.photos.uses().has(Image)) return this.session.toasts.info('delete_left_image_in_use');
    const answer = await this.session.ask({
      title: 'delete_left_image',
      text: 'delete_left_image_msg',
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'remove', text: 'delete_left_image_yes' },
      ],
    });
    if (answer === 'remove') this.drop([Image]);
  }

  /** Removes photos from the project that no page shows. */
  async removeUnused(photos: readonly PhotoRecord[]): Promise<void> {
    const [first, second] = photos;
    if (first && !second) return this.remove(first);
    const answer = await this.session.ask({
      title: 'se.modal.delete_unused_image_confirmation_title',
      text: 'se.modal.delete_unused_image_confirmation_discription_text',
      values: { value1: photos.length },
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'remove', text: 'se.modal.delete_unused_image_confirmation_ok_cta' },
      ],
    });
    if (answer === 'remove') this.drop(photos.map(({ Image }) => Image));
  }

  drop(images: readonly string[]): void {
    if (!images.length) return;
    const gone = new Set(images);
    this.session.editor.change('remove_photo', (project) => ({
      ...project,
      photos: project.photos.filter((image) => !gone.has(image)),
    }));
  }

  /**
   * Puts the photos into another order. If some of `those` photos are missing in the new order, they leave the project.
   */
  order(photos: readonly PhotoRecord[], those = photos): void {
    const images = photos.map(({ Image }) => Image);
    const gone = new Set(those.flatMap(({ Image }) => (images.includes(Image) ? [] : Image)));
    // Keeps photos that were added in the meantime, or that are arriving from elsewhere.
    const all = (project: Project) => [...new Set([...images, ...project.photos])].filter((image) => !gone.has(image));
    this.session.editor.change('photo_order', (project) => ({ ...project, photos: all(project) }));
  }
}
