import { DestroyRef, inject } from '@angular/core';
import type { ProjectSession } from './project-session';

const storageKey = ({ albumCode }: ProjectSession): string => `openPage:${albumCode()}`;

/** Remembers the open page when the program reloads, for example after a change of language. */
export function noteOpenPage(session: ProjectSession): void {
  const note = (): void => {
    if (session.state() !== 'open') return;
    const index = session.editor.project().pages.findIndex(({ id }) => id === session.view.page());
    sessionStorage.setItem(storageKey(session), String(index));
  };
  addEventListener('pagehide', note);
  inject(DestroyRef).onDestroy(() => removeEventListener('pagehide', note));
}

/** Returns to the page that was open before the program reloaded. */
export function returnToPage(session: ProjectSession): void {
  const index = sessionStorage.getItem(storageKey(session));
  sessionStorage.removeItem(storageKey(session));
  const page = index && session.editor.project().pages[Number(index)];
  if (page) session.view.page.set(page.id);
}
