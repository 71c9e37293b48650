/*
 * Shows a title and a row of large buttons, one for each way that the opener passes in. The dialog
 * knows nothing about the meaning of the ways and just hands back the answer of the one that was
 * clicked.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';

/** All texts are text keys. */
export interface Ways<Answer extends string = string> {
  readonly title: string;
  /**
   * The order counts: the buttons appear in it, and the first is marked to get the focus.
   */
  readonly ways: readonly Way<Answer>[];
}

interface Way<Answer> {
  /**
   * Also identifies the button in the template's loop, so each way needs an answer of its own.
   */
  readonly answer: Answer;
  readonly icon: string;
  readonly title: string;
  readonly text: string;
}

/** Offers ways to go on, each with a short explanation. Closes with the answer of the chosen one. */
@Component({
  selector: 'app-two-ways',
  imports: [DialogHeader, Icon, TranslatePipe],
  template: `
    <app-dialog-header>{{ choice().title | translate }}</app-dialog-header>
    <div class="modal-body ways pb-4">
      @for (way of choice().ways; track way.answer) {
        <button type="button" class="choice" [attr.ngbAutofocus]="$first || null" (click)="modal.close(way.answer)">
          <lib-icon [name]="way.icon" class="icon-lg" />
          <b>{{ way.title | translate }}</b>
          <span class="text-secondary">{{ way.text | translate }}</span>
        </button>
      }
    </div>
  `,
  styles: `
    .ways {
      display: grid;
      grid-auto-flow: column;
      grid-auto-columns: 1fr;
      gap: 1rem;
    }
    .choice {
      padding: 1.25rem;
      text-align: start;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TwoWaysDialog {
  protected readonly modal = inject(NgbActiveModal);
  /**
   * Set by the opener. The empty start value lets the template render before that.
   */
  readonly choice = signal<Ways>({ title: '', ways: [] });
}
