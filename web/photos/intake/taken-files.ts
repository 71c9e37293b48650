import { Injectable } from '@angular/core';

const storageKey = 'takenFiles';

interface Taken extends Pick<File, 'size' | 'lastModified'> {
  readonly image: string;
}

/**
 * Remembers which photos the files chosen in this window became, also after a reload of the page. If the customer
 * chooses the same files again, for example after an interrupted upload, the same photos are meant.
 */
@Injectable({ providedIn: 'root' })
export class TakenFiles {
  /** By album and file name, because the page waits for the disk whenever it reads more than a file's name. */
  private readonly taken = new Map(JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as [string, Taken[]][]);

  constructor() {
    addEventListener('pagehide', () => sessionStorage.setItem(storageKey, JSON.stringify([...this.taken])));
  }

  add(albumCode: string, { name, size, lastModified }: File, image: string): void {
    const key = `${albumCode} ${name}`;
    this.taken.set(key, [{ size, lastModified, image }, ...(this.taken.get(key) ?? [])]);
  }

  /** Returns the photo that the file became last in this album. */
  imageOf(albumCode: string, file: File): string | undefined {
    const sameName = this.taken.get(`${albumCode} ${file.name}`);
    return sameName?.find(({ size, lastModified }) => size === file.size && lastModified === file.lastModified)?.image;
  }
}
