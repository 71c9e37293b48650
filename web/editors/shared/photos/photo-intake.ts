import { effect, inject, Injectable, untracked } from '@angular/core';
import { noAnswer } from '#web/core/no-answer';
import { isLost, type PhotoRecord } from '#web/document/photo-record';
import { relinkPhotos } from '#web/document/placement/back-in-place';
import { withoutPhotos } from '#web/document/placement/without-photos';
import { tooMuchAtOnce } from '#web/photos/intake/batch-limit';
import { TakenFiles } from '#web/photos/intake/taken-files';
import { reportUnreadable } from '#web/photos/intake/tell-unreadable';
import { KeptPhotos } from '#web/photos/kept-photos';
import { duplicateKeys } from '#web/photos/library/doubles';
import { withTags } from '#web/photos/photo-records';
import { maxPhotosAllowed } from '#web/photos/photo-store';
import { enhancedCopy } from '#web/photos/pictures/enhance';
import { mayStopUpload } from '#web/photos/upload/may-stop-upload';
import { orderInLibrary } from '../auto-design/order-in-library';
import { ProjectSession } from '../project-session';
import { beginPages, followArrival } from './after-arrival';
import { ProjectPhotos } from './project-photos';

/** Adds photos to the open project: files, and photos that the customer has chosen for it in My Photos. */
@Injectable()
export class PhotoIntake {
  private readonly session = inject(ProjectSession);
  private readonly photos = inject(ProjectPhotos);
  private readonly kept = inject(KeptPhotos);
  private readonly taken = inject(TakenFiles);

  /**
   * Whether the library is open over the editor. When the library closes, it takes care of all photos that were added
   * in the meantime.
   */
  isLibraryOpen = false;
  /** Number of selections of files that are still being read. */
  private selections = 0;
  /** New photos that the pages have not been laid out for yet. */
  private readonly arrived: PhotoRecord[] = [];

  constructor() {
    // Adds photos that the customer has chosen in the library for this project.
    effect(() => {
      const { session, kept } = this;
      if (session.view.hasShown() && kept.destination() === session.albumCode())
        untracked(() => void this.takeChosen());
    });
    // Until they are saved on a page, the photos stay chosen, in case the customer prefers another product.
    effect(() => {
      const { session, kept } = this;
      const isSaved = !!session.saves.savedAt() && !session.unsaved() && session.photos.uses().size > 0;
      if (isSaved && kept.destination() === session.albumCode()) untracked(() => kept.clear());
    });
    // Photos that first failed to upload and then succeeded are missing on pages that were designed in the meantime.
    const failed = new Set<string>();
    effect(() => {
      const photos = this.photos.all();
      for (const { Image, upload } of photos) if (upload === 'failed') failed.add(Image);
      if (!failed.size || this.session.isUploading()) return;
      const late = photos.filter(({ Image, upload }) => upload === 'done' && failed.delete(Image));
      untracked(() => {
        const uses = this.session.photos.uses();
        const missing = late.filter(({ Image }) => !uses.has(Image));
        if (missing.length && uses.size) void followArrival(this.session, { chosen: missing });
      });
    });
  }

  private async takeChosen(): Promise<void> {
    const { session, kept } = this;
    const known = new Set(session.editor.project().photos);
    const all = kept.photos();
    const chosen = all.filter(({ Image }) => !known.has(Image));
    if (!chosen.length) {
      // A new project already has its photos when it is opened.
      if (session.saves.isNew) return;
      kept.clear();
      return this.showAgain(all.map(({ Image }) => Image));
    }
    const photos = await withTags(session.shop, chosen);
    if (photos.length + known.size > maxPhotosAllowed) {
      kept.destination.set(undefined);
      return session.toasts.error('toaster.project_max_image_selection_allowed', { value1: maxPhotosAllowed });
    }
    if (!session.photos.uses().size) session.wish.update((wish) => ({ ...wish, ...orderInLibrary(session) }));
    this.photos.add(photos);
    beginPages(session, photos);
    this.photos.newest.set(photos.map(({ Image }) => Image));
    session.toasts.success('web.myphotos_toaster_added_to_album', { d: photos.length, e: session.projectName() });
    await followArrival(session, { chosen: photos });
  }

  /** Adds files from the computer. The photos can be placed at once, and are uploaded while the customer continues. */
  async take(chosen: readonly File[], { isCopy = false, ticked = 0 } = {}): Promise<void> {
    const { session } = this;
    const files = chosen.filter((file) => !this.presentAs(file));
    if (!files.length) return this.showAgain(chosen.flatMap((file) => this.takenAs(file) ?? []));
    if (files.length + Math.max(this.photos.all().length, ticked) > maxPhotosAllowed) {
      session.toasts.error('toaster.project_max_image_selection_allowed_upload', { value1: maxPhotosAllowed });
      return;
    }
    const problem = tooMuchAtOnce(files);
    if (problem) return session.toasts.error(problem.text, problem.values);
    const { albumCode, product } = session.context();
    const taken: PhotoRecord[] = [];
    const known = session.kind.knowsPhotosByTime ? this.present() : [];
    const keyOf = duplicateKeys(known);
    const present = new Map(known.map((photo) => [keyOf(photo), photo.Image]));
    const again = new Set<string>();
    const isThere = (photo: PhotoRecord, file: File): boolean => {
      // The customer may have chosen the same files twice while they were being read.
      const same = this.presentAs(file) ?? present.get(keyOf(photo));
      if (same) again.add(same);
      return !!same;
    };
    this.selections++;
    const unreadable = await session.uploads
      .take(files, { albumCode, product, takesAllPictures: true, isThere }, (photos) => {
        session.editor.amend((project) => relinkPhotos(project, photos, this.isThere));
        this.photos.add(photos);
        if (!isCopy) {
          beginPages(session, photos);
          this.arrived.push(...photos);
        }
        taken.push(...photos);
        if (photos.length) this.photos.newest.set(taken.map(({ Image }) => Image));
      })
      .finally(() => this.selections--);
    if (again.size) this.showAgain([...again]);
    if (unreadable.length) await reportUnreadable(session.ask, unreadable);
    // If the customer has chosen more files in the meantime, continues once for all of them.
    if (this.selections) return;
    const all = this.arrived.splice(0);
    if (!this.isLibraryOpen && all.length) await followArrival(session, { chosen: all });
  }

  /** Adds a copy of a photo with better tones and colours. Pages keep the original. */
  async enhance(photo: PhotoRecord): Promise<void> {
    const copy = await enhancedCopy(this.session.pictures, photo).catch(() => undefined);
    if (copy) await this.take([copy], { isCopy: true });
    else this.session.toasts.error(noAnswer());
  }

  /** The project's photos that the shop has or is about to get. */
  private readonly present = (): readonly PhotoRecord[] =>
    this.photos.all().filter((photo) => photo.upload !== 'failed' && !isLost(photo));

  private readonly isThere = (image: string): boolean => !isLost(this.session.photos.photo(image));

  /**
   * The photo of the project that the file has become. Undefined if the photo has left the project or didn't reach the
   * shop, so that the file can be added again.
   */
  private presentAs(file: File): string | undefined {
    const image = this.takenAs(file);
    const isPresent = !!image && this.photos.all().some((photo) => photo.Image === image && photo.upload !== 'failed');
    return isPresent ? image : undefined;
  }

  private takenAs(file: File): string | undefined {
    return this.taken.imageOf(this.session.albumCode(), file);
  }

  /** Shows where photos are that the customer has chosen again. */
  private showAgain(images: readonly string[]): void {
    if (!images.length) return;
    this.photos.newest.set(images);
    this.session.toasts.info('se.side_panel.already_there', { value1: images.length });
  }

  /** Stops the upload. Photos that the shop doesn't have yet are removed from the project and its pages. */
  async stopUpload(): Promise<void> {
    const { session } = this;
    const isOver = () => !session.uploads.isBusyWith(session.albumCode());
    if (!(await mayStopUpload(session.ask, isOver))) return;
    const stopped = session.uploads.stop(session.albumCode());
    const lost = new Set(stopped.map(({ Image }) => Image));
    const { withoutSpreadsOf } = await import('../auto-design/later-photos');
    session.editor.amend((project) => withoutSpreadsOf(session, lost, project));
    session.kind.onPhotosLost(session, stopped);
    session.editor.amend((project) => withoutPhotos(project, lost));
    session.photos.remove([...lost]);
  }
}
