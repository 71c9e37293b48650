/*
 * Shows the offered editors and hands the chosen one to a callback, whose outcome becomes the
 * result of the dialog. The opener sets `editors`, `isOwn` and `openEditor` on the instance after
 * the dialog is created, so these start with neutral values. While the callback runs, `opening`
 * holds the chosen editor and blocks further choices.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import type { OpenEditorOutcome } from '#web/core/doors';
import type { EditorName } from './editor-choice';

/** Lets the customer choose one of several editors. Closes with the outcome of opening it. */
@Component({
  selector: 'app-option-editor-modal',
  imports: [DialogHeader, Icon, TranslatePipe],
  templateUrl: './option-editor-modal.html',
  styleUrl: './option-editor-modal.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionEditorModal {
  protected readonly modal = inject(NgbActiveModal);
  readonly editors = signal<readonly EditorName[]>([]);
  /** Whether the customer has already started the project. */
  readonly isOwn = signal(false);
  protected readonly isSignedIn = inject(UserSessionService).isSignedIn;
  /** The editor recommended to beginners, who can't tell the editors apart. */
  protected readonly quickest = computed(() =>
    (['insta_editor', 'easy_editor', 'simple_editor'] as const).find((name) => this.editors().includes(name)),
  );
  openEditor?: (editor: EditorName) => Promise<OpenEditorOutcome>;

  protected readonly opening = signal<EditorName | null>(null);
  protected readonly icons: Readonly<Record<EditorName, string>> = {
    easy_editor: 'checklist',
    insta_editor: 'bolt',
    simple_editor: 'layout-grid',
    pro_editor: 'pencil',
  };

  protected async open(editor: EditorName): Promise<void> {
    // Opening can take several requests, and a second press in that time would start the project
    // twice.
    if (this.opening()) return;
    this.opening.set(editor);
    try {
      // The dialog stays open until the outcome is known, then closes with it even if it is
      // "refused" or "cancelled". If the callback throws, the dialog stays open and `finally`
      // allows another try.
      this.modal.close(await this.openEditor?.(editor));
    } finally {
      this.opening.set(null);
    }
  }
}
