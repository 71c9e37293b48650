import { inject, Injectable, Injector, signal } from '@angular/core';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { withTags } from '#web/photos/photo-records';
import { maxPhotosAllowed } from '#web/photos/photo-store';
import type { LibraryPlace, PickerRequest } from '#web/photos/picker/photo-picker';
import { pickPhotos } from '#web/photos/picker/pick-photos';
import { analysePhotos } from '#web/photos/pictures/analyse-photos';
import { ProjectSession } from '../project-session';
import { beginPages, followArrival } from './after-arrival';
import { PhotoIntake } from './photo-intake';
import { ProjectPhotos } from './project-photos';

/** The customer's library, which opens over the editor to pick photos for the project. */
@Injectable()
export class ProjectLibrary {
  private readonly session = inject(ProjectSession);
  private readonly injector = inject(Injector);
  private readonly photos = inject(ProjectPhotos);
  private readonly intake = inject(PhotoIntake);

  private readonly place = signal<LibraryPlace | undefined>(undefined);
  /** Whether the photos that are being picked have been put in order. */
  private isArranged = false;

  /** Lets the customer tick photos in the whole library. Afterwards the project has the ticked photos and no others. */
  async pick(): Promise<void> {
    const { photos, session } = this;
    const { uses } = session.photos;
    const before = new Set(photos.all().map(({ Image }) => Image));
    const designPages = session.kind.designPages(session);
    let isDesigned = false;
    const design = designPages && (() => (isDesigned = true));
    const picked = await this.open({ photos: photos.all, uses, design });
    if (!picked) return;
    const ticked = new Set(picked.map(({ Image }) => Image));
    const gone = photos.all().filter(({ Image, upload }) => upload === 'done' && !ticked.has(Image));
    photos.drop(gone.map(({ Image }) => Image).filter((image) => !uses().has(image)));
    photos.add(picked);
    if (this.isArranged) {
      const images = picked.map(({ Image }) => Image);
      session.editor.amend((project) => ({ ...project, photos: [...new Set([...images, ...project.photos])] }));
    }
    photos.show('all');
    // The library ticks all photos of the project, also those whose prints the customer has deleted.
    const newPhotos = picked.filter(({ Image }) => !before.has(Image));
    beginPages(session, newPhotos);
    if (newPhotos.length) photos.newest.set(newPhotos.map(({ Image }) => Image));
    if (isDesigned) return designPages?.();
    await followArrival(session, {
      chosen: photos.all().filter(({ Image }) => !before.has(Image)),
      ticked: picked,
    });
  }

  /** Lets the customer choose among the project's photos, for another project. */
  async choose(): Promise<readonly PhotoRecord[] | undefined> {
    return this.open({ photos: this.photos.all, uses: () => new Map() });
  }

  /**
   * Opens the library with nothing ticked, to choose photos for a place in the project. The chosen photos are added to
   * the project.
   */
  async pickMore(): Promise<readonly PhotoRecord[]> {
    const { photos } = this;
    const before = new Set(photos.all().map(({ Image }) => Image));
    const newPhotos = () => photos.all().filter(({ Image }) => !before.has(Image));
    const picked = await this.open({ photos: newPhotos, uses: () => new Map() });
    if (!picked) return [];
    photos.add(picked);
    return [...picked, ...newPhotos().filter((photo) => photo.upload !== 'done' && canBeSeen(photo))];
  }

  private async open(shown: Pick<PickerRequest, 'photos' | 'uses' | 'design'>): ReturnType<typeof pickPhotos> {
    const { intake, session } = this;
    const { expectsManyPhotos } = session.kind;
    if (session.isOver) return undefined;
    intake.isLibraryOpen = true;
    this.isArranged = false;
    const picked = await pickPhotos(session.modals, this.injector, {
      albumCode: session.albumCode(),
      ...shown,
      most: maxPhotosAllowed,
      analyse: expectsManyPhotos ? (photos) => this.analyse(photos) : undefined,
      keep: (images) => session.wish.update((wish) => ({ ...wish, kept: new Set([...(wish.kept ?? []), ...images]) })),
      place: expectsManyPhotos ? this.place : undefined,
      arrange: (photos) => this.arrange(photos),
      take: (files, count) => intake.take(files, { ticked: count }),
      stopUpload: () => intake.stopUpload(),
    }).finally(() => (intake.isLibraryOpen = false));
    return picked && withTags(session.shop, picked);
  }

  /** Analyses photos and stores the results in the project's records. */
  private async analyse(photos: readonly PhotoRecord[]): Promise<ReadonlyMap<string, PhotoAnalysis>> {
    const known = await analysePhotos(this.session.pictures, photos);
    this.session.photos.updateAll(new Map([...known].map(([image, analysis]) => [image, { analysis }])));
    return known;
  }

  private async arrange(photos: readonly PhotoRecord[]): Promise<readonly PhotoRecord[]> {
    const { putInOrder } = await import('../auto-design/put-in-order');
    const known = this.session.photos;
    // The customer can turn photos while reordering them. That only works with photos that the project knows.
    known.put(...photos.filter(({ Image }) => !known.photo(Image)));
    const ordered = await putInOrder(this.session, photos);
    if (ordered) this.isArranged = true;
    // Photos stay turned even if the customer cancels.
    return ordered ?? photos.map((photo) => known.photo(photo.Image) ?? photo);
  }
}
