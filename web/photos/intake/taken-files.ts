import { Injectable } from '@angular/core';

const storageKey = 'takenFiles';
const keyOf = (albumCode: string, { name, size, lastModified }: File): string =>
  [albumCode, name, size, lastModified].join(' ');

/**
 * The files that were chosen for each project in this window, also before the page was loaded anew: whoever chooses them
 * again, as after an upload that broke off, means the same photos.
 */
@Injectable({ providedIn: 'root' })
export class TakenFiles {
  private readonly keys = new Set(JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as string[]);

  constructor() {
    addEventListener('pagehide', () => sessionStorage.setItem(storageKey, JSON.stringify([...this.keys])));
  }

  add(albumCode: string, files: readonly File[]): void {
    for (const file of files) this.keys.add(keyOf(albumCode, file));
  }

  has(albumCode: string, file: File): boolean {
    return this.keys.has(keyOf(albumCode, file));
  }
}
