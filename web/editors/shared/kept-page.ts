import { DestroyRef, inject } from '@angular/core';
import type { ProjectSession } from './project-session';

const storageKey = ({ albumCode }: ProjectSession): string => `openPage:${albumCode()}`;

/** Notes the open page whenever the program loads anew, as it does for another language. */
export function noteOpenPage(session: ProjectSession): void {
  const note = (): void => {
    if (session.state() !== 'open') return;
    const index = session.editor.project().pages.findIndex(({ id }) => id === session.page());
    sessionStorage.setItem(storageKey(session), String(index));
  };
  addEventListener('pagehide', note);
  inject(DestroyRef).onDestroy(() => removeEventListener('pagehide', note));
}

/** Brings the customer back to the page that was open when the program loaded anew. */
export function returnToPage(session: ProjectSession): void {
  const index = sessionStorage.getItem(storageKey(session));
  sessionStorage.removeItem(storageKey(session));
  const page = index && session.editor.project().pages[Number(index)];
  if (page) session.page.set(page.id);
}
