import { ChangeDetectionStrategy, Component, computed, effect, inject, InjectionToken, signal } from '@angular/core';
import { NgbActiveModal, NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from './controls/dialog-header';
import type { TextValues } from './language/fill';

/** A list of names, optionally under a heading. Long lists scroll. */
export interface NameList {
  readonly heading?: string;
  readonly names: readonly string[];
}

/** Each text is a translation key or the literal text. */
export interface Question<Answer extends string> {
  title: string;
  text?: string;
  /** Values for the placeholders in the title and text. */
  values?: TextValues;
  /** In a heading, the placeholder "d" is the number of names. */
  lists?: readonly NameList[];
  /** In reading order. The last button is the primary one. `isDanger` marks an action that can't be undone. */
  buttons: readonly { answer: Answer; text: string; isDanger?: boolean }[];
  /** Text of a checkbox that must be ticked before the last button works. */
  consent?: string;
  size?: 'sm' | 'md' | 'lg';
  /** Returns true once the question has become pointless. The dialog then closes itself. */
  isOver?: () => boolean;
}

/** Shows a question. Resolves to the chosen answer, or to undefined if the customer closes the dialog. */
export type Ask = <Answer extends string>(question: Question<Answer>) => Promise<Answer | undefined>;

export const ASK = new InjectionToken<Ask>('a question with buttons', {
  providedIn: 'root',
  factory: () => {
    const modals = inject(NgbModal);
    let last: QuestionDialog | undefined;
    return async <Answer extends string>(question: Question<Answer>) => {
      const { size = 'md' } = question;
      if (last?.merge(question)) return last.answer as Promise<Answer | undefined>;
      const dialog = modals.open(QuestionDialog, { centered: true, scrollable: true, backdrop: 'static', size });
      const asked = dialog.componentInstance as QuestionDialog;
      last = asked;
      asked.question.set(question);
      asked.answer = (dialog.result as Promise<Answer>)
        .catch(() => undefined)
        .finally(() => last === asked && (last = undefined));
      return asked.answer as Promise<Answer | undefined>;
    };
  },
});

@Component({
  selector: 'app-question',
  imports: [DialogHeader, TranslatePipe],
  templateUrl: './ask.html',
  styles: `
    .question-text {
      white-space: pre-line;
    }
    ul {
      max-height: 40vh;
      overflow-y: auto;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class QuestionDialog {
  protected readonly modal = inject(NgbActiveModal);
  readonly question = signal<Question<string>>({ title: '', buttons: [] });
  answer?: Promise<string | undefined>;
  protected readonly hasConsent = signal(false);

  constructor() {
    effect(() => {
      if (this.question().isOver?.()) this.modal.dismiss();
    });
  }

  /** The button with the initial focus, which Enter presses. Never an action that can't be undone. */
  protected readonly first = computed(() => {
    const { buttons, consent } = this.question();
    return consent ? undefined : buttons.findLast(({ isDanger }) => !isDanger);
  });

  /** Adds the lists of a question with the same title to the open dialog. Keeps the larger set of buttons. */
  merge({ title, text, lists, buttons }: Question<string>): boolean {
    const open = this.question();
    if (!lists || !open.lists || text || open.text || open.title !== title) return false;
    this.question.set({
      ...open,
      // Lists without a heading come first, right under the title.
      lists: [...open.lists, ...lists].toSorted((one, other) => Number(!!one.heading) - Number(!!other.heading)),
      buttons: buttons.length > open.buttons.length ? buttons : open.buttons,
    });
    return true;
  }
}
