/*
 * Collects a title and, on request, captions, then runs the automatic design and shows its stage
 * and progress. The project to start from is worked out once, when the dialog is created, so the
 * photo count and the run share the same basis. The run reports through a callback into two
 * signals, from which the percentage is derived. Its result leaves by closing the modal, while a
 * failure or an empty result dismisses it.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { photosToDesign } from '#web/editors/shared/auto-design/look-at';
import { suggestedTitle } from '#web/editors/shared/default-name';
import { occupy } from '#web/editors/shared/occupy';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PrintedField } from '#web/editors/shared/texts/printed-field';
import { type Designed, designProject, type Run, type Wanted } from './automatic-project';
import type { Stage } from './caption-spreads';
import { CaptionService } from './captions';
import { projectBefore } from './draft';

/**
 * The wish travels with the result because a later design without lost photos needs the same title
 * and writer again.
 */
export interface Finished {
  readonly designed: Designed;
  readonly wish: Wanted;
}

/** Asks for a title and then designs a book. The project doesn't change until the dialog is closed with the result. */
@Component({
  selector: 'app-run-dialog',
  imports: [DialogHeader, PrintedField, SentForm, TranslatePipe],
  templateUrl: './run-dialog.html',
  styles: `
    li:not(.is-on) {
      color: var(--ink-2);
    }
    .is-on {
      font-weight: 600;
    }
    /* The bar moves too often for a transition. */
    .progress-bar {
      transition: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RunDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly stop = new AbortController();
  /** The project without earlier drafts that the customer hasn't accepted yet. */
  private readonly from = projectBefore(this.session);
  /**
   * Must stay below `session` and `from`, because class fields are initialised from top to bottom.
   */
  private readonly photos = photosToDesign(this.session, this.from);

  protected readonly photoCount = this.photos.length;
  protected readonly name = signal(suggestedTitle(this.session));
  protected writer = inject(CaptionService);
  protected readonly wantsCaptions = signal(false);
  protected readonly stages = computed((): readonly Stage[] => [
    ...(['reading', 'layout'] as const),
    ...(this.wantsCaptions() ? (['captions'] as const) : []),
    'theme',
  ]);
  protected readonly stage = signal<Stage | undefined>(undefined);
  protected readonly progress = signal({ done: 0, total: 0 });
  /**
   * With 3 of 12 done this gives 25. A stage that reports no total counts as 100, which also
   * avoids dividing by zero.
   */
  protected readonly percent = computed(() => {
    const { done, total } = this.progress();
    return total ? (100 * done) / total : 100;
  });

  constructor() {
    // This also runs after a normal close, when the design has already ended and the abort has
    // nothing left to stop.
    inject(DestroyRef).onDestroy(() => this.stop.abort());
  }

  protected async start(): Promise<void> {
    const name = this.name().trim();
    // A title of spaces alone is refused. A stage that is set means that a run has begun, so
    // submitting twice starts only one. The stage isn't reset afterwards, since each outcome ends
    // the dialog.
    if (!name || this.stage()) return;
    const { session } = this;
    const wish: Wanted = { name, writer: this.wantsCaptions() ? this.writer : undefined };
    this.stage.set('reading');
    const run: Run = {
      from: this.from,
      ...wish,
      signal: this.stop.signal,
      // A stage reported without counts sets the progress back to 0 of 0, so numbers of the
      // previous stage don't linger.
      tell: (stage, done = 0, total = 0) => {
        this.stage.set(stage);
        this.progress.set({ done, total });
      },
    };
    try {
      const designed = await occupy(session, 'designing', (release) => {
        // An aborted run takes a while to end, but no longer changes anything.
        run.signal.addEventListener('abort', release);
        return designProject(session, run);
      });
      if (designed) this.modal.close({ designed, wish } satisfies Finished);
      else this.modal.dismiss();
    } catch (error) {
      console.error('The book could not be designed.', error);
      session.toasts.error('lite.editor_assistant.run_failed');
      this.modal.dismiss();
    }
  }
}
