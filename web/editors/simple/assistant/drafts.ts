import { computed, inject, Injectable, signal } from '@angular/core';
import { ProjectSession } from '#web/editors/shared/project-session';
import type { Designed, Wanted } from './automatic-project';

/** An automatically designed book that the customer hasn't accepted or discarded yet. */
export interface Draft extends Omit<Designed, 'project'> {
  /** Identifies the draft's undo step in the history. */
  readonly step: object;
  readonly nameBefore: string;
  /** Time of the last save before the draft. A later save means that the customer keeps the draft. */
  readonly savedBefore: number | undefined;
  readonly wish: Wanted;
  /** An earlier draft that the customer has changed. It comes back when this draft is discarded. */
  readonly former?: Draft;
}

/** The automatically designed books of the open project. */
@Injectable()
export class Drafts {
  private readonly session = inject(ProjectSession);
  /** The latest draft. */
  readonly made = signal<Draft | undefined>(undefined);
  /**
   * The latest draft that the customer can still accept or discard: it is in the undo history and hasn't been saved.
   */
  readonly open = computed(() => {
    const { editor, saves } = this.session;
    const isOpen = ({ step, savedBefore }: Draft) => editor.history.before(step) && savedBefore === saves.savedAt();
    let made = this.made();
    while (made && !isOpen(made)) made = made.former;
    return made;
  });
  /** Whether the customer keeps the draft. It is saved as soon as its photos are uploaded. */
  readonly isFinishing = signal(false);
}
