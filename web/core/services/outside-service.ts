import { booleanAttribute, ChangeDetectionStrategy, Component, effect, ElementRef, inject, input } from '@angular/core';
import { visitorAsked } from '../analytics';
import { AppGlobals } from '../edition/globals';
import type { ServiceMessage } from './service-frame';

/** Shows what a service has to show as long as it stands in a page, once the visitor has agreed. Without a script, nothing. */
@Component({ selector: 'app-outside-service', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class OutsideService {
  readonly message = input.required<ServiceMessage>();
  /** The service places itself over the page. */
  readonly floats = input(false, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      const [message, floats] = [this.message(), this.floats()];
      visitorAsked();
      if (!message.script) return;
      const end = new AbortController();
      onCleanup(() => end.abort());
      void import('./service-frame').then(({ showService }) =>
        showService(message, floats ? document.body : element, floats, end.signal),
      );
    });
  }
}

/** The script for who reads this language. */
export const scriptFor = (scripts: Readonly<Record<string, string>> | undefined): ServiceMessage => ({
  script: scripts?.[AppGlobals.lang.toUpperCase()],
});
