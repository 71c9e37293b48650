import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import { withoutDialogs } from '#web/core/without-dialogs';
import type { PhotoRecord } from '#web/document/photo-record';
import { tooMuchAtOnce } from '../intake/batch-limit';
import { tellUnreadable } from '../intake/tell-unreadable';
import { PhotoStore } from '../photo-store';
import { UploadService } from '../upload/upload-service';
import { type AlbumKind, typeOf } from './album-tasks';

export interface AlbumTarget {
  readonly kind: AlbumKind;
  readonly id: string;
}

export interface UploadEnd {
  readonly photos: readonly PhotoRecord[];
  /** The album that they were put into. */
  readonly album?: AlbumTarget;
}

/** Photos on their way to the library, not to a project. It outlives the page, so that they reach their album as well. */
@Injectable({ providedIn: 'root' })
export class LibraryUploads {
  private readonly uploads = inject(UploadService);
  private readonly session = inject(UserSessionService);
  private readonly shop = inject(DataService);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private readonly modals = inject(NgbModal);
  /** One code for all of them, as of a project: their files lie together. */
  readonly albumCode = crypto.randomUUID();
  private readonly store = new PhotoStore();
  private readonly wanted = new Map<string, AlbumTarget>();
  private readonly ended = signal<UploadEnd | undefined>(undefined);

  /** All that were chosen since the last upload had ended. */
  readonly photos = this.store.photos;
  readonly isBusy = computed(() => this.uploads.isBusyWith(this.albumCode));
  /** What arrived last, until somebody has told. */
  readonly end = this.ended.asReadonly();

  constructor() {
    this.uploads.follow(this.albumCode, this.store);
    let wasBusy = false;
    effect(() => {
      const isBusy = this.isBusy();
      if (wasBusy && !isBusy) untracked(() => void this.finish());
      wasBusy = isBusy;
    });
  }

  /** Uploads files, into an album when one is open. Whoever isn't there yet becomes a guest. */
  async take(files: readonly File[], album?: AlbumTarget): Promise<void> {
    if (!files.length) return;
    const problem = tooMuchAtOnce(files);
    if (problem) return this.toasts.error(problem.text, problem.values);
    const session = await this.session.ensureSession();
    if (!session.success) return this.toasts.error(session.message || 'web.network_status_message');
    if (!this.isBusy()) this.forget();
    const unreadable = await this.uploads.take(files, { albumCode: this.albumCode }, (photos) => {
      this.store.put(...photos);
      if (album) for (const { Image } of photos) this.wanted.set(Image, album);
    });
    if (unreadable.length) await tellUnreadable(this.ask, unreadable);
  }

  async stop(): Promise<void> {
    const answer = await this.ask({
      title: 'web.myphotos_cancel_upload_title',
      text: 'web.myphotos_cancel_upload_description',
      buttons: [
        { answer: 'no', text: 'web.myphotos_cancel_upload_no' },
        { answer: 'stop', text: 'web.myphotos_cancel_upload_yes', isDanger: true },
      ],
    });
    if (answer === 'stop') this.store.remove(this.uploads.stop(this.albumCode).map(({ Image }) => Image));
  }

  endIsTold(): void {
    this.ended.set(undefined);
  }

  private forget(): void {
    this.store.remove(this.photos().map(({ Image }) => Image));
    this.wanted.clear();
    this.ended.set(undefined);
  }

  /** Only what the shop has counts as uploaded, and only that can go into an album. */
  private async finish(): Promise<void> {
    const photos = this.photos().filter(({ upload }) => upload === 'done');
    const albums = new Map([...this.wanted.values()].map((album) => [`${album.kind} ${album.id}`, album]));
    let filled: AlbumTarget | undefined;
    for (const album of albums.values()) {
      const ids = photos.filter(({ Image }) => this.wanted.get(Image)?.id === album.id).map(({ ID }) => ID);
      if (!ids.length) continue;
      const request = { photoAlbumId: album.id, imageId: ids.join(','), type: typeOf(album.kind) } as const;
      const reply = await this.shop.addphotostophotoalbum(request);
      if (reply.success) filled ??= album;
      else this.toasts.error(reply.message || 'web.network_status_message');
    }
    for (const { Image } of photos) this.wanted.delete(Image);
    await withoutDialogs(this.modals);
    // Those that had failed are tried again: all of them are told of together.
    if (photos.length && !this.isBusy()) this.ended.set({ photos, album: filled });
  }
}
