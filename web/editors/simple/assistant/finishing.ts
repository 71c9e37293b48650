import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { withoutDialogs } from '#web/core/without-dialogs';
import { ProjectSession } from '#web/editors/shared/project-session';
import { save } from '#web/editors/shared/saving';
import { dropLost, photosToCome } from './draft';
import { type Draft, Drafts } from './drafts';

/**
 * Saves an accepted draft once its photos are uploaded, even if another tab is open. Never saves a page with a photo
 * that failed to upload.
 */
@Injectable()
export class Finishing {
  private readonly session = inject(ProjectSession);
  private readonly drafts = inject(Drafts);
  private readonly toCome = computed(() => photosToCome(this.session));
  /** The draft that was designed again without the lost photos. It isn't designed a second time. */
  private closed?: Draft;
  readonly waiting = computed(() => this.toCome().waiting.length);
  /**
   * Whether no uploads are pending. Failed photos stay pending until the whole upload has ended, because the customer
   * is then asked whether to retry them.
   */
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
    // Waits for the question about failed photos and for the effects of its answer.
    await withoutDialogs(session.modals);
    await new Promise((resolve) => setTimeout(resolve));
    const { failed } = this.toCome();
    if (!drafts.isFinishing() || drafts.open() !== draft || !this.isSettled()) return;
    // Another book is being designed and will replace this draft.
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

  /** Designs the book again without the lost photos. The new draft is then saved instead of this one. */
  private async designAgain(draft: Draft): Promise<boolean> {
    if (draft === this.closed) return false;
    const { designWithoutGaps } = await import('./run');
    const closed = await designWithoutGaps(this.session, draft);
    this.closed = closed ?? this.closed;
    return !!closed;
  }
}
