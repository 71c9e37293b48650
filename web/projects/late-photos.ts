import { effect, inject, Injectable, Injector, signal, untracked } from '@angular/core';
import { UploadService } from '#web/photos/upload/upload-service';
import type { AlbumAddress } from './open-albums';

interface Waiting extends AlbumAddress {
  /** Photos that may be on their way to another album. */
  readonly photos: readonly string[];
}

/**
 * Projects that were stored and left while photos of theirs were on their way. The shop doesn't offer such a project to be
 * ordered until it is stored once more.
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

  /** Stores a project as soon as its photos are there, unless somebody opens it before. */
  storeLater(album: Waiting): void {
    this.waiting.update((albums) => [...albums, album]);
  }

  /** Leaves a project to the editor that opens it. Answers whether it still has to be stored once more. */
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
