import { Injectable, signal } from '@angular/core';

const key = 'isUploadingFile';

/**
 * Whether photos are being uploaded in any window of the program. Each uploading window holds a lock, which the browser
 * releases if the window crashes. The stored mark notifies the other windows of a change.
 */
@Injectable({ providedIn: 'root' })
export class UploadMark {
  private readonly marked = signal(localStorage.getItem(key) === 'Yes');
  readonly isUploading = this.marked.asReadonly();
  private release?: () => void;

  constructor() {
    addEventListener('storage', (event) => {
      if (event.key === key) this.marked.set(event.newValue === 'Yes');
    });
    void this.ask();
  }

  set(isUploading: boolean): void {
    if (isUploading === (this.release !== undefined)) return;
    this.release?.();
    this.release = undefined;
    if (!isUploading) return;
    this.note(true);
    const ended = new Promise<void>((resolve) => (this.release = resolve));
    void navigator.locks.request(key, { mode: 'shared' }, () => ended).then(() => this.ask());
  }

  /** Whether photos are being uploaded now. Corrects a mark that a crashed window has left behind. */
  async ask(): Promise<boolean> {
    const { held = [], pending = [] } = await navigator.locks.query();
    // An upload of this window may have started after the browser listed the locks.
    this.note(this.release !== undefined || [...held, ...pending].some(({ name }) => name === key));
    return this.marked();
  }

  private note(isUploading: boolean): void {
    if (localStorage.getItem(key) !== (isUploading ? 'Yes' : 'No'))
      localStorage.setItem(key, isUploading ? 'Yes' : 'No');
    this.marked.set(isUploading);
  }
}
