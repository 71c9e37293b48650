/*
 * Renders the undo, redo and save buttons from the session's signals, so their state follows the
 * history and the saves. Clicks go straight to the history or to the imported save function. The
 * save tooltip is different: it holds a snapshot that `lastSave` computes when the mouse enters,
 * because the passing of time changes no signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ProjectSession } from './project-session';
import { save } from './saving';

/** Buttons to undo, redo and save. */
@Component({
  selector: 'app-history-tools',
  imports: [Icon, TranslatePipe],
  template: `
    @for (step of steps; track step.icon) {
      <button
        type="button"
        class="btn btn-light"
        [attr.aria-disabled]="!step.can()"
        [title]="step.text | translate"
        (click)="step.go()"
      >
        <lib-icon [name]="step.icon" /><span class="wide">{{ step.text | translate }}</span>
      </button>
    }
    <button
      type="button"
      class="btn btn-light"
      [attr.aria-busy]="session.busy() === 'saving'"
      [attr.aria-disabled]="!session.unsaved() || !!session.busy()"
      [title]="saved().text | translate: saved()"
      (mouseenter)="saved.set(lastSave())"
      (click)="save()"
    >
      <lib-icon name="device-floppy" /><span class="wide">{{ 'topmenu.home_save_text' | translate }}</span>
    </button>
    <span class="visually-hidden" role="status">{{ isSafe() ? (savedNow | translate) : '' }}</span>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoryTools {
  protected readonly session = inject(ProjectSession);
  private readonly history = this.session.editor.history;
  /**
   * The template loops over these two entries. `can` is handed over uncalled, so that the template
   * reads it anew at each check, while `go` is wrapped to call the method on the history itself.
   */
  protected readonly steps = [
    {
      text: 'topmenu.home_undo_text',
      icon: 'arrow-back-up',
      can: this.history.canUndo,
      go: () => this.history.undo(),
    },
    {
      text: 'topmenu.home_redo_text',
      icon: 'arrow-forward-up',
      can: this.history.canRedo,
      go: () => this.history.redo(),
    },
  ];
  /** Whether everything is saved. This is announced to customers who can't see that the button is disabled. */
  protected readonly isSafe = computed(() => !!this.session.saves.savedAt() && !this.session.unsaved());
  /**
   * The same key that `lastSave` builds for a save less than a minute old.
   */
  protected readonly savedNow = 'se.navigation.last_saved_tooltip_text_few_secs_ago';
  /**
   * Tooltip of the save button, which tells how long ago the project was saved. Updated when the mouse enters the
   * button.
   */
  protected readonly saved = signal<{ text: string; value1: number }>({ text: 'topmenu.home_save_text', value1: 0 });
  /**
   * Rounds down to whole minutes, then to whole hours from 60 minutes on. After 59 seconds,
   * `minutes` is 0 and the text is the one for a few seconds; after 150 minutes, it is the one for
   * hours with `value1` 2. The template passes the result to the translation as its parameters
   * too.
   */
  protected lastSave() {
    const savedAt = this.session.saves.savedAt();
    if (!savedAt) return { text: 'topmenu.home_save_text', value1: 0 };
    const minutes = Math.floor((Date.now() - savedAt) / 60_000);
    const ago = minutes >= 60 ? 'hour' : minutes ? 'min' : 'few_secs';
    const value1 = minutes >= 60 ? Math.floor(minutes / 60) : minutes;
    return { text: `se.navigation.last_saved_tooltip_text_${ago}_ago`, value1 };
  }
  protected readonly save = (): Promise<boolean> => save(this.session);
}
