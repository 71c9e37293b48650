import { DestroyRef, effect, inject } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { edition } from '#web/core/edition/environment';

/** Names the window after the open project, as long as the project's screen exists. */
export function bindWindowTitle(projectName: () => string | undefined): void {
  const title = inject(Title);
  effect(() => title.setTitle([projectName(), edition.brand].filter(Boolean).join(' – ')));
  inject(DestroyRef).onDestroy(() => title.setTitle(edition.brand));
}
