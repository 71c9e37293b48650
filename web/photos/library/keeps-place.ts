import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import { LibraryStore } from './library-store';

/** Restores the scroll position of a list when the customer comes back to it, for example from an album. */
@Directive({ selector: '[appKeepsPlace]', host: { '(scroll)': 'note()' } })
export class KeepsPlace {
  /** Identifies the list, because several lists share the element in turn. */
  readonly appKeepsPlace = input.required<string>();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly tops = inject(LibraryStore).listTops;

  constructor() {
    afterRenderEffect(() => this.host.scrollTo({ top: this.tops.get(this.appKeepsPlace()) ?? 0 }));
  }

  protected note(): void {
    this.tops.set(this.appKeepsPlace(), this.host.scrollTop);
  }
}
