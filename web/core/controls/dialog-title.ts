/*
 * Gives each dialog title its own id and, after rendering, names the enclosing dialog by it.
 */
import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * Shared by all titles, so no two get the same id.
 */
let count = 0;

/** Makes the title of a dialog its accessible name. */
@Directive({ selector: '.modal-title', host: { '[id]': 'id' } })
export class DialogTitle {
  protected readonly id = `dialog-title-${++count}`;

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterNextRender(() => nativeElement.closest('[role=dialog]')?.setAttribute('aria-labelledby', this.id));
  }
}
