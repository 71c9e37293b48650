import { effect, inject, Injectable, Injector, signal, untracked } from '@angular/core';
import { UploadService } from '#web/photos/upload/upload-service';
import type { AlbumAddress } from './open-albums';

interface Waiting extends AlbumAddress {
  /** Photos that may still be uploading to another album. */
  readonly photos: readonly string[];
}

/**
 * Projects that were saved and closed while some of their photos were still uploading. The shop doesn't offer such a
 * project for ordering until it is saved again.
 */
@Injectable({ providedIn: 'root' })
export class LatePhotos {
  private readonly uploads = inject(UploadService);
  private readonly injector = inject(Injector);
  private readonly waiting = signal<readonly Waiting[]>([]);

  constructor() {
    effect(() => {
      const whole = this.waiting().filter(({ albumCode, photos }) => !this.uploads.isBusyWith(albumCode, photos));
      untracked(() => whole.forEach((album) => void this.store(album)));
    });
  }

  /** Saves a project as soon as its photos are uploaded, unless it is opened before. */
  storeLater(album: Waiting): void {
    this.waiting.update((albums) => [...albums, album]);
  }

  /** Leaves a project to the editor that opens it. Returns whether the project still has to be saved again. */
  takeBack(code: string): boolean {
    const isWaiting = this.waiting().some(({ albumCode }) => albumCode === code);
    if (isWaiting) this.waiting.update((albums) => albums.filter(({ albumCode }) => albumCode !== code));
    return isWaiting;
  }

  private async store(album: Waiting): Promise<void> {
    this.takeBack(album.albumCode);
    const { storeAsShown } = await import('./store-as-shown');
    await storeAsShown(this.injector, album);
  }
}
