import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * Tabs in one line that may be wider than the window. The mouse wheel scrolls the line, and the open tab stays in view.
 */
@Directive({
  selector: '[appTabStrip]',
  host: {
    class: 'ed-tabs-list',
    '(wheel)': 'strip.scrollLeft += $event.deltaY',
    '(window:resize)': 'showOpenTab()',
  },
})
export class TabStrip {
  protected readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The open tab and its name, which changes the width of the tab. */
  readonly shown = input.required<string | undefined>({ alias: 'appTabStrip' });

  constructor() {
    afterRenderEffect({
      read: () => {
        if (this.shown()) this.showOpenTab();
      },
    });
  }

  protected showOpenTab(): void {
    this.strip.querySelector('.ed-tab.on')?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }
}
