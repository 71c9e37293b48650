import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import { LibraryStore } from './library-store';
import { PhotoGrid } from './photo-grid';

/** Restores the scroll position of a list when the customer comes back to it, for example from an album. */
@Directive({ selector: '[appKeepsPlace]', host: { '(scroll)': 'note()' } })
export class KeepsPlace {
  /** Identifies the list, because several lists share the element in turn. */
  readonly appKeepsPlace = input.required<string>();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly tops = inject(LibraryStore).listTops;

  constructor() {
    const grid = inject(PhotoGrid, { self: true, optional: true });
    afterRenderEffect(() => {
      const top = this.tops.get(this.appKeepsPlace());
      // Photos that are shown for the first time stay at the day that the page has chosen.
      if (grid && (!grid.isLaidOut() || top === undefined)) return;
      this.host.scrollTo({ top: top ?? 0 });
    });
  }

  protected note(): void {
    this.tops.set(this.appKeepsPlace(), this.host.scrollTop);
  }
}
