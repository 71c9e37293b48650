import { booleanAttribute, ChangeDetectionStrategy, Component, effect, ElementRef, inject, input } from '@angular/core';
import { consentRequests } from '../analytics';
import { AppGlobals } from '../edition/globals';
import type { ServiceMessage } from './service-frame';

/** Shows a third-party service in the page once the visitor has agreed. Without a script, shows nothing. */
@Component({ selector: 'app-outside-service', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class OutsideService {
  readonly message = input.required<ServiceMessage>();
  /** Whether the service positions itself over the page. */
  readonly floats = input(false, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      const [message, floats] = [this.message(), this.floats()];
      consentRequests();
      if (!message.script) return;
      const end = new AbortController();
      onCleanup(() => end.abort());
      void import('./service-frame').then(({ showService }) =>
        showService(message, floats ? document.body : element, floats, end.signal),
      );
    });
  }
}

/** The script for the page's language. */
export const scriptFor = (scripts: Readonly<Record<string, string>> | undefined): ServiceMessage => ({
  script: scripts?.[AppGlobals.lang.toUpperCase()],
});
