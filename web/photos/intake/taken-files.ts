import { Injectable } from '@angular/core';

const storageKey = 'takenFiles';

interface Taken extends Pick<File, 'size' | 'lastModified'> {
  readonly image: string;
}

/**
 * What became of the files that were chosen in this window, also before the page was loaded anew: whoever chooses them again,
 * as after an upload that broke off, means the same photos.
 */
@Injectable({ providedIn: 'root' })
export class TakenFiles {
  /** By album and file name: the page waits for the disk whenever it asks a file for more than its name. */
  private readonly taken = new Map(JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as [string, Taken[]][]);

  constructor() {
    addEventListener('pagehide', () => sessionStorage.setItem(storageKey, JSON.stringify([...this.taken])));
  }

  add(albumCode: string, { name, size, lastModified }: File, image: string): void {
    const key = `${albumCode} ${name}`;
    this.taken.set(key, [{ size, lastModified, image }, ...(this.taken.get(key) ?? [])]);
  }

  /** The photo that the file became there last. */
  imageOf(albumCode: string, file: File): string | undefined {
    const sameName = this.taken.get(`${albumCode} ${file.name}`);
    return sameName?.find(({ size, lastModified }) => size === file.size && lastModified === file.lastModified)?.image;
  }
}
