import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { withoutDialogs } from '#web/core/without-dialogs';
import { ProjectSession } from '#web/editors/shared/project-session';
import { save } from '#web/editors/shared/saving';
import { dropLost, photosToCome } from './draft';
import { type Draft, Drafts } from './drafts';

/**
 * Saves a book that the customer keeps once the shop has its photos, also while another tab is looked at. No page is stored
 * with a photo that will never arrive.
 */
@Injectable()
export class Finishing {
  private readonly session = inject(ProjectSession);
  private readonly drafts = inject(Drafts);
  private readonly toCome = computed(() => photosToCome(this.session));
  /** The book whose gaps were closed: what is left of them then stays. */
  private closed?: Draft;
  readonly waiting = computed(() => this.toCome().waiting.length);
  /** Nothing is on its way. Failed photos may be sent once more, which is asked when the whole upload has ended. */
  private readonly isSettled = computed(() => {
    const { waiting, failed } = this.toCome();
    return !waiting.length && !(failed.length && this.session.isUploading());
  });

  constructor() {
    const { open, isFinishing } = this.drafts;
    effect(() => {
      const kept = isFinishing() && open();
      if (kept && this.isSettled()) untracked(() => void this.store(kept));
    });
  }

  private async store(draft: Draft): Promise<void> {
    const { drafts, session } = this;
    // The question about photos that failed comes first, and what follows from its answer.
    await withoutDialogs(session.modals);
    await new Promise((resolve) => setTimeout(resolve));
    const { failed } = this.toCome();
    if (!drafts.isFinishing() || drafts.open() !== draft || !this.isSettled()) return;
    // A new book is on its way, in place of this one.
    if (session.busy() === 'designing') return;
    if (failed.length && failed.length === session.photos.uses().size) {
      drafts.isFinishing.set(false);
      return session.toasts.error('lite.editor_assistant.upload_failed');
    }
    if (failed.length) {
      session.toasts.info('lite.editor_assistant.photos_lost', { value1: failed.length });
      if (await this.designAgain(draft)) return;
      dropLost(session, failed);
    }
    if (await save(session)) session.toasts.success('lite.editor_workspace.saved_now');
    drafts.isFinishing.set(false);
  }

  /** Designs the book again without its gaps; that one is saved in its turn. */
  private async designAgain(draft: Draft): Promise<boolean> {
    if (draft === this.closed) return false;
    const { designWithoutGaps } = await import('./run');
    const closed = await designWithoutGaps(this.session, draft);
    this.closed = closed ?? this.closed;
    return !!closed;
  }
}
