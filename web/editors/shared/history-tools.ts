import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { ProjectSession } from './project-session';
import { save } from './saving';

/** Steps back and forth, and the way to keep them. */
@Component({
  selector: 'app-history-tools',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    @for (step of steps; track step.icon) {
      <button
        type="button"
        class="btn btn-light"
        [disabled]="!step.can()"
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
      [disabled]="!session.unsaved() || session.busy()"
      [title]="'topmenu.home_save_text' | translate"
      (click)="save()"
    >
      <lib-icon name="device-floppy" /><span class="wide">{{ 'topmenu.home_save_text' | translate }}</span>
    </button>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoryTools {
  protected readonly session = inject(ProjectSession);
  private readonly history = this.session.editor.history;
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
  protected readonly save = (): Promise<boolean> => save(this.session);
}
