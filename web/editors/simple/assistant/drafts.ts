import { computed, inject, Injectable, signal } from '@angular/core';
import { ProjectSession } from '#web/editors/shared/project-session';
import type { Designed, Wanted } from './automatic-project';

/** A book that the program has designed, while the customer hasn't decided whether to keep it. */
export interface Draft extends Omit<Designed, 'project'> {
  /** The token of its one step in the history. */
  readonly step: object;
  readonly nameBefore: string;
  /** When the project had been saved last: whoever saves later keeps the book. */
  readonly savedBefore: number | undefined;
  readonly wish: Wanted;
  /** A book that the customer has worked on: it comes back when this one is taken back. */
  readonly former?: Draft;
}

/** The books that the program has designed by itself in the open project. */
@Injectable()
export class Drafts {
  private readonly session = inject(ProjectSession);
  /** The book that was designed last. */
  readonly made = signal<Draft | undefined>(undefined);
  /** The last book while the customer may still keep it or take it back: it is among the steps, and wasn't saved. */
  readonly open = computed(() => {
    const { editor, saves } = this.session;
    const isOpen = ({ step, savedBefore }: Draft) => editor.history.before(step) && savedBefore === saves.savedAt();
    let made = this.made();
    while (made && !isOpen(made)) made = made.former;
    return made;
  });
  /** The customer keeps the book, which is saved as soon as its photos have arrived. */
  readonly isFinishing = signal(false);
}
