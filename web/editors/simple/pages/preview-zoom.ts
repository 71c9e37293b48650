import { Injectable, signal } from '@angular/core';

/** Zoom of the page preview, which is kept for the next time it opens. */
@Injectable()
export class PreviewZoom {
  readonly percent = signal(100);
}
