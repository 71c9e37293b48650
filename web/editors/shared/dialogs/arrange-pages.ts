/*
 * Shows all pages as tiles that can be moved, with buttons and keys to take moves back or repeat
 * them. It works on the history of the open editor, but stops at the first step that isn't a move,
 * so that the customer can't undo work here that the dialog doesn't show. For retro prints it also
 * counts those without a photo and can point to the first of them. Choosing a tile opens that page
 * and closes the dialog.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { hasNoPhoto } from '#web/document/pages/own-work';
import { productKind } from '#web/document/product-traits';
import { editorCommands } from '../commands/editor-commands';
import { commandFor } from '../commands/keys';
import { openPage } from '../pages/page-commands';
import { PageTiles } from '../pages/page-tiles';
import { ProjectSession } from '../project-session';

/** Dialog to reorder the pages. Moves can be undone here as well. */
@Component({
  selector: 'app-arrange-pages',
  imports: [DialogTitle, IconButton, Icon, PageTiles, TranslatePipe],
  template: `
    <div class="modal-header border-0 pb-0">
      <div>
        <h1 class="modal-title h3">{{ 'modal.sequencepages_title' | translate }}</h1>
        <p class="text-secondary mb-0">{{ 'modal.sequencepages_description' | translate }}</p>
      </div>
      <div class="ms-auto d-flex gap-1">
        <button
          appIcon="arrow-back-up"
          [hint]="'topmenu.home_undo_text' | translate"
          [attr.aria-disabled]="!canUndo()"
          (click)="undo()"
        ></button>
        <button
          appIcon="arrow-forward-up"
          [hint]="'topmenu.home_redo_text' | translate"
          [attr.aria-disabled]="!canRedo()"
          (click)="redo()"
        ></button>
        <button appIcon="x" ngbAutofocus [hint]="'web.dialog_close' | translate" (click)="modal.close()"></button>
      </div>
    </div>
    <div class="modal-body py-4">
      @if (empty().length) {
        <button type="button" class="btn btn-outline-secondary mb-3" (click)="showEmpty()">
          <lib-icon name="alert-triangle" />{{
            'se.modal.empty_pages_header_text' | translate: { value1: empty().length }
          }}
        </button>
      }
      <app-page-tiles [isGrid]="true" [onlyMoves]="true" (chosen)="edit($event)" />
    </div>
  `,
  host: { '(document:keydown)': 'keyPressed($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArrangePagesDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly history = this.session.editor.history;
  /** Prints that don't have a photo yet. */
  protected readonly empty = computed(() =>
    productKind(this.session.product().preview) === 'RETRO'
      ? this.session.editor.project().pages.filter(hasNoPhoto)
      : [],
  );
  /** Only moves of pages can be undone or redone here. */
  protected readonly canUndo = computed(() => this.history.lastStep() === 'move-page');
  protected readonly canRedo = computed(() => this.history.nextStep() === 'move-page');

  /**
   * Scrolls to the first print without a photo and lets it glow. The button for this exists only
   * while there is such a print, so the list has a first entry.
   */
  protected showEmpty(): void {
    // The selector begins with this dialog's own element, so that a tile for the same page
    // elsewhere in the document isn't taken. If no tile is found, nothing happens.
    const tile = document.querySelector(`app-arrange-pages [data-page="${this.empty()[0]!.id}"]`);
    tile?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    // The three values are spread evenly over the 2000 ms, so the glow is strongest after one
    // second and then fades.
    tile?.animate({ boxShadow: ['none', '0 0 15px rgb(255 0 0 / 0.5)', 'none'] }, 2000);
  }

  protected edit(pageId: string): void {
    openPage(this.session, pageId);
    this.modal.close();
  }

  /**
   * Checks again whether the last step is a move, because the keys call this method without the
   * button, and the button's aria-disabled doesn't stop clicks by itself.
   */
  protected undo(): void {
    if (this.canUndo()) this.history.undo();
  }
  protected redo(): void {
    if (this.canRedo()) this.history.redo();
  }
  /**
   * Listens on the whole document, so the keys work wherever the focus is. Keys of other commands
   * are left alone.
   */
  protected keyPressed(event: KeyboardEvent): void {
    const step = commandFor(editorCommands, event)?.id;
    if (step !== 'undo' && step !== 'redo') return;
    // Also runs if there is no move to undo, which keeps the browser from undoing something in a
    // text field instead.
    event.preventDefault();
    // The ids of the two commands are also the names of the methods above. Renaming either side
    // breaks the call.
    this[step]();
  }
}
