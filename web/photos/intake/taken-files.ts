import { Injectable } from '@angular/core';

const storageKey = 'photosOfFiles';
const keyOf = (albumCode: string, { name, size, lastModified }: File): string =>
  [albumCode, name, size, lastModified].join(' ');

/**
 * What became of the files that were chosen in this window, also before the page was loaded anew: whoever chooses them again,
 * as after an upload that broke off, means the same photos.
 */
@Injectable({ providedIn: 'root' })
export class TakenFiles {
  private readonly images = new Map(JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as [string, string][]);

  constructor() {
    addEventListener('pagehide', () => sessionStorage.setItem(storageKey, JSON.stringify([...this.images])));
  }

  add(albumCode: string, file: File, image: string): void {
    this.images.set(keyOf(albumCode, file), image);
  }

  /** The photo that the file became there last. */
  imageOf(albumCode: string, file: File): string | undefined {
    return this.images.get(keyOf(albumCode, file));
  }
}
