import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/** Tabs in one line that may be longer than the window: a wheel moves it, and the tab at hand is seen. */
@Directive({
  selector: '[appTabStrip]',
  host: { class: 'ed-tabs-list', '(wheel)': 'strip.scrollLeft += $event.deltaY' },
})
export class TabStrip {
  protected readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The tab at hand, and what it is called, which makes it wider. */
  readonly shown = input.required<string | undefined>({ alias: 'appTabStrip' });

  constructor() {
    // The tab is shown once all else is drawn.
    afterRenderEffect({
      read: () => {
        if (this.shown())
          this.strip.querySelector('.ed-tab.on')?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
      },
    });
  }
}
