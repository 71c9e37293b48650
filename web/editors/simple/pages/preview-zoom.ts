import { Injectable, signal } from '@angular/core';

/** How large the customer looks at single pages: the next one opens as the last one was left. */
@Injectable()
export class PreviewZoom {
  readonly percent = signal(100);
}
