import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import { LibraryStore } from './library-store';

/** A list that is found where it was left, when the customer comes back from one of its albums. */
@Directive({ selector: '[appKeepsPlace]', host: { '(scroll)': 'note()' } })
export class KeepsPlace {
  /** Tells the lists apart that stand here by turns. */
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
