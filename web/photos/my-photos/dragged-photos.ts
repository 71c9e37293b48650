import { Injectable, signal } from '@angular/core';
import type { PhotoRecord } from '#web/document/photo-record';

/** Photos that are being dragged over the page, to an album or to another place in theirs. */
@Injectable()
export class DraggedPhotos {
  readonly photos = signal<readonly PhotoRecord[]>([]);
}
