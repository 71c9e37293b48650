import { computed, effect, inject, Injectable, linkedSignal, signal, untracked } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { problemOf, type Reply } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK, type NameList } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import { withoutDialogs } from '#web/core/without-dialogs';
import type { PhotoRecord } from '#web/document/photo-record';
import { tooMuchAtOnce } from '../intake/batch-limit';
import { listUnreadable, showFileLists, reportUnreadable } from '../intake/tell-unreadable';
import { PhotoLibrary } from '../library/photo-library';
import { PhotoStore } from '../photo-store';
import { takeLostPhotos } from '../upload/lost-photos';
import { mayStopUpload } from '../upload/may-stop-upload';
import { UploadService } from '../upload/upload-service';
import { type AlbumKind, typeOf } from './album-tasks';
import { inUsualOrder } from './photo-order';
import { sendPhotos } from './send-photos';

export interface AlbumTarget {
  readonly kind: AlbumKind;
  readonly id: string;
}

/** Photos are added to their album in batches of this size, and the rest at the end. */
const FILLED_AT_ONCE = 20;
const storageKey = 'libraryAlbumCode';

export interface UploadEnd {
  readonly photos: readonly PhotoRecord[];
  /** The album to which the photos were added. */
  readonly album?: AlbumTarget;
  /** Files that were left out. */
  readonly leftOut: readonly NameList[];
}

/**
 * Uploads photos to the library, not to a project. Continues after the customer has left the library's page, until all
 * photos are in their album.
 */
@Injectable({ providedIn: 'root' })
export class LibraryUploads {
  private readonly uploads = inject(UploadService);
  private readonly customer = inject(UserSessionService);
  private readonly shop = inject(DataService);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private readonly modals = inject(NgbModal);
  private readonly library = inject(PhotoLibrary);
  /** Codes of the customers who have used this window, so that those who come back find their photos again. */
  private readonly codes = new Map<string, string>();
  /**
   * All library uploads of a customer share one code, like those of a project, so that their files are stored together.
   * The code survives a reload of the page.
   */
  private readonly code = linkedSignal<{ readonly turn: number; readonly name?: string }, string>({
    source: () => {
      const owner = this.customer.owner();
      return { turn: this.customer.turn(), name: owner?.userId ?? owner?.Email };
    },
    computation: ({ turn, name }, before) => {
      if (!before) return sessionStorage.getItem(storageKey) ?? crypto.randomUUID();
      const isSameTurn = before.source.turn === turn;
      // A guest who signs in continues.
      if (isSameTurn && before.source.name) return before.value;
      return this.codes.get(name ?? '') ?? (isSameTurn ? before.value : crypto.randomUUID());
    },
  });
  private readonly store = new PhotoStore();
  private readonly wanted = new Map<string, AlbumTarget>();
  private readonly ended = signal<UploadEnd | undefined>(undefined);

  /** All photos that this customer has chosen since the last upload ended. */
  readonly photos = computed(() => this.store.photos().filter(({ albumCode }) => albumCode === this.albumCode));
  readonly isBusy = computed(() => this.uploads.isBusyWith(this.albumCode));
  /** Result of the last upload, until the customer has been told. */
  readonly end = this.ended.asReadonly();

  get albumCode(): string {
    return this.code();
  }

  constructor() {
    effect(() => {
      const owner = this.customer.owner();
      const name = owner?.userId ?? owner?.Email;
      if (name) this.codes.set(name, this.albumCode);
      sessionStorage.setItem(storageKey, this.albumCode);
      this.uploads.follow(this.albumCode, this.store);
    });
    let wasBusy = false;
    effect(() => {
      const isBusy = this.isBusy();
      if (wasBusy && !isBusy) untracked(() => void this.finish());
      wasBusy = isBusy;
    });
    effect(() => {
      this.customer.turn();
      untracked(() => this.forget());
    });
    // Adds photos to their album during the upload, so that those that have arrived are there however the upload ends.
    effect(() => {
      if (this.arrived().length >= FILLED_AT_ONCE) untracked(() => void this.fillAlbums(FILLED_AT_ONCE));
    });
  }

  /** Names the photos whose upload was cut off by a reload of the page. */
  async tellLost(): Promise<void> {
    const lost = takeLostPhotos(this.albumCode, () => false);
    const there = await this.library.named(lost.map(({ Image }) => Image));
    const arrived = new Set(there?.map(({ Image }) => Image));
    const names = lost.flatMap(({ Image, imageName }) => (arrived.has(Image) ? [] : imageName));
    await showFileLists(this.ask, [{ names }]);
  }

  /** Uploads files, and adds them to an album if one is open. Visitors without a session become guests. */
  async take(files: readonly File[], album?: AlbumTarget): Promise<void> {
    if (!files.length) return;
    const problem = tooMuchAtOnce(files);
    if (problem) return this.toasts.error(problem.text, problem.values);
    const session = await this.customer.ensureSession();
    if (!session.success) return this.toasts.error(problemOf(session));
    if (!this.isBusy()) this.forget();
    const unreadable = await this.uploads.take(files, { albumCode: this.albumCode }, (photos) => {
      this.store.put(...photos);
      if (album) for (const { Image } of photos) this.wanted.set(Image, album);
    });
    // While photos are being uploaded, the files that were left out are reported together with them.
    if (this.isBusy()) this.leftOut.push(...unreadable);
    else if (unreadable.length) await reportUnreadable(this.ask, unreadable);
  }

  async stop(): Promise<void> {
    if (await mayStopUpload(this.ask, () => !this.isBusy()))
      this.store.remove(this.uploads.stop(this.albumCode).map(({ Image }) => Image));
  }

  endIsTold(): void {
    this.ended.set(undefined);
  }

  /**
   * Forgets photos whose upload was reported, except those that can be tried again or are still to be added to an
   * album.
   */
  private forget(): void {
    const told = this.photos().filter(({ Image, upload }) => upload === 'done' && !this.wanted.has(Image));
    this.store.remove(told.map(({ Image }) => Image));
    this.filled = undefined;
    this.ended.set(undefined);
  }

  /** Returns the uploaded photos that are still to be added to an album. */
  private arrived(): readonly PhotoRecord[] {
    return this.photos().filter(({ Image, upload }) => upload === 'done' && this.wanted.has(Image));
  }

  /** Adds photos to their albums once `least` of them have arrived, one request after the other. */
  private fillAlbums(least = 1): Promise<void> {
    return (this.filling = this.filling.then(async () => {
      // After a problem, the remaining photos are only tried again at the end.
      if (this.problem && least > 1) return;
      this.problem = '';
      while (!this.problem && this.arrived().length >= least) {
        const album = this.wanted.get(this.arrived()[0]!.Image)!;
        const photos = inUsualOrder(this.arrived().filter(({ Image }) => this.wanted.get(Image)!.id === album.id));
        const { gone, problem } = await sendPhotos(photos, (some) => this.put(some, album));
        this.problem = problem ? problemOf(problem) : '';
        this.store.remove(gone.map(({ Image }) => Image));
        for (const { Image } of gone) this.wanted.delete(Image);
      }
    }));
  }

  private async put(photos: readonly PhotoRecord[], album: AlbumTarget): Promise<Reply> {
    const imageId = photos.map(({ ID }) => ID).join(',');
    const request = { photoAlbumId: album.id, imageId, type: typeOf(album.kind) } as const;
    const reply = await this.shop.addphotostophotoalbum(request);
    if (reply.success) {
      this.filled ??= album;
      for (const { Image } of photos) this.wanted.delete(Image);
    }
    return reply;
  }

  private filling = Promise.resolve();
  private filled?: AlbumTarget;
  private problem = '';
  private leftOut: File[] = [];

  /** Ends an upload. Only photos that the shop has count as uploaded, and only those can be added to an album. */
  private async finish(): Promise<void> {
    await this.fillAlbums();
    const { problem, filled } = this;
    if (problem) {
      this.toasts.error(problem);
      // The customer is asked for another album.
      for (const { Image } of this.arrived()) this.wanted.delete(Image);
      this.problem = '';
    }
    await withoutDialogs(this.modals);
    const leftOut = await listUnreadable(this.leftOut.splice(0));
    // Uploads end in any order.
    const photos = inUsualOrder(this.photos().filter(({ upload }) => upload === 'done'));
    // If failed photos are being tried again, all photos are reported together later.
    const isEnd = photos.length > 0 && !this.isBusy();
    if (isEnd) this.ended.set({ photos, album: problem ? undefined : filled, leftOut });
    if (!isEnd || !this.uploads.reportsEnd(this.albumCode)) await showFileLists(this.ask, leftOut);
  }
}
