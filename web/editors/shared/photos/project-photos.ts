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

/** The photos of the open project, as the lists beside its pages show them: which, in which order, ticked and new. */
@Injectable()
export class ProjectPhotos {
  private readonly session = inject(ProjectSession);
  /** A photo of the library that is being dragged to a page. */
  private lent?: PhotoRecord;
  /** How the customer had the photos sorted last. */
  private sorting?: Sorting;

  /** All photos of the project, in the customer's order. */
  readonly all = computed(() => this.session.photos.of(this.session.editor.project()));
  private readonly wantedFilter = signal<PhotoFilter>('all');
  /** Falls back to all photos when none is left of the wanted kind. */
  readonly filter = computed(() => (this.all().some((photo) => this.passes(photo)) ? this.wantedFilter() : 'all'));
  readonly shown = computed(() =>
    this.filter() === 'all' ? this.all() : this.all().filter((photo) => this.passes(photo)),
  );

  /** Photos that are ticked to be added together. Another place for them begins without ticks. */
  readonly ticked = linkedSignal<unknown, Selected>({
    source: () => this.session.kind.photoTarget?.name(this.session),
    computation: () => new Map(),
  });

  /** The photo with all that are ticked, and ticked no more. */
  withTicked({ Image }: PhotoRecord): readonly PhotoRecord[] {
    const ticked = this.ticked();
    this.ticked.set(new Map());
    return this.all().filter((photo) => photo.Image === Image || ticked.has(photo.Image));
  }

  /** The photos that came last, the first of them first, for lists to show them. */
  readonly newest = signal<readonly string[]>([]);
  private readonly news = computed(() => new Set(this.newest()));

  /** Whether a photo is marked as new: until it lies on a page, where there were others before. */
  isNew({ Image }: PhotoRecord): boolean {
    const news = this.news();
    const isUsed = this.session.photos.uses().has(Image);
    return news.has(Image) && !isUsed && this.all().some((photo) => !news.has(photo.Image));
  }

  show(filter: PhotoFilter): void {
    this.wantedFilter.set(filter);
    if (this.filter() === filter) return;
    // There are no photos of that kind, and the next one that comes shouldn't hide all others.
    this.wantedFilter.set('all');
    if (filter === 'used') this.session.toasts.info('toaster.sidepanel_no_used_photos_found');
  }

  private passes({ Image }: PhotoRecord): boolean {
    const filter = this.wantedFilter();
    return filter === 'all' || this.session.shownUses().has(Image) === (filter === 'used');
  }

  /** Adds photos, which the project keeps whatever is undone. Among sorted ones they take their places. */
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

  /** Sorts the photos; once more, and they stand the other way round. */
  sort(by: 'imageDate' | 'imageName'): void {
    const sorting: Sorting = (a, b) => a[by].localeCompare(b[by], undefined, { numeric: true });
    this.sorting = isInOrder(this.all(), sorting) ? (a, b) => sorting(b, a) : sorting;
    this.order(this.all().toSorted(this.sorting));
  }

  /** Notes which photo of the library is being dragged: it belongs to the project once it is dropped on a page. */
  lend(photo: PhotoRecord): void {
    this.lent = photo;
  }

  /** One of the project's photos, or the one that is being dragged out of the library. */
  known(image: string): PhotoRecord | undefined {
    return this.session.photos.photo(image) ?? (this.lent?.Image === image ? this.lent : undefined);
  }

  /** Takes a photo out of the project, if no page shows it. It stays in the customer's library. */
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

  /** Takes photos out of the project that no page shows. */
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

  /** Puts the photos in another order. What it lacks of `those` that it was made of leaves the project. */
  order(photos: readonly PhotoRecord[], those = photos): void {
    const images = photos.map(({ Image }) => Image);
    const gone = new Set(those.flatMap(({ Image }) => (images.includes(Image) ? [] : Image)));
    // Other photos have come since, or are on their way from elsewhere.
    const all = (project: Project) => [...new Set([...images, ...project.photos])].filter((image) => !gone.has(image));
    this.session.editor.change('photo_order', (project) => ({ ...project, photos: all(project) }));
  }
}
