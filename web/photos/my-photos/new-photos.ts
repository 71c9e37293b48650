/*
 * Connects uploads and the phone with the open library. When an upload ends, the newest photos are
 * shown, the used space and the affected lists are fetched again, and the customer is told or
 * asked what to do next. Photos from the phone skip that question, as they are set aside at once.
 */
import { DestroyRef, effect, inject, Injectable, untracked } from '@angular/core';
import { ASK } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import { showFileLists } from '../intake/tell-unreadable';
import { KeptPhotos } from '../kept-photos';
import { LibraryStore } from '../library/library-store';
import { PhonePhotos } from '../sources/phone-photos';
import { UploadService } from '../upload/upload-service';
import { AlbumTasks } from './album-tasks';
import { LibrarySpace } from './library-space';
import { LibraryUploads, type UploadEnd } from './library-uploads';
import { PhotoTasks } from './photo-tasks';

/** Reports uploads that end while the library is open, and receives photos from the phone. */
@Injectable()
export class NewPhotos {
  private readonly store = inject(LibraryStore);
  private readonly albums = inject(AlbumTasks);
  private readonly tasks = inject(PhotoTasks);
  private readonly uploads = inject(LibraryUploads);
  private readonly space = inject(LibrarySpace);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  constructor() {
    const kept = inject(KeptPhotos);
    inject(UploadService).addProgressDisplay(inject(DestroyRef), () => this.uploads.albumCode, true);
    this.uploads.endIsTold();
    // Photos from the phone are set aside as they arrive.
    inject(PhonePhotos).take = (photos) => {
      kept.keep(photos);
      this.store.showNewest();
      void this.space.ask();
    };
    effect(() => {
      const end = this.uploads.end();
      // Only `end` may trigger the effect. `tellEnd` reads the current view before it first waits,
      // and without `untracked` every change of view would run the effect again.
      if (end) untracked(() => void this.tellEnd(end));
    });
  }

  private async tellEnd({ photos, album, leftOut }: UploadEnd): Promise<void> {
    this.uploads.endIsTold();
    this.store.showNewest();
    void this.space.ask();
    if (album) void this.albums.reload(album.kind);
    // The upload view is left as it is; other views are loaded again so that the new photos can
    // appear.
    if (this.store.view().kind !== 'upload') void this.store.reload();
    // Photos uploaded into an album already have their place, so a short message and the list of
    // left-out files are enough.
    if (album) {
      this.toasts.success('web.photos_upload_completed', { d: photos.length });
      return showFileLists(this.ask, leftOut);
    }
    const answer = await this.ask({
      title: 'web.myphotos_upload_complete_popup_title',
      text: 'web.myphotos_upload_complete_popup_label',
      values: { d: photos.length },
      lists: leftOut,
      buttons: [
        { answer: 'album', text: 'web.myphotos_upload_complete_popup_addto_album_btn' },
        { answer: 'view', text: 'web.myphotos_upload_complete_popup__view_photos_btn' },
      ],
    });
    // Any other answer, such as closing the dialog, leaves the photos where they are.
    if (answer === 'album') await this.tasks.addToAlbum(photos, 'album');
    else if (answer === 'view') await this.albums.open({ kind: 'imported' });
  }
}
