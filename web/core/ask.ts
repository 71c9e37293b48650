import { ChangeDetectionStrategy, Component, computed, effect, inject, InjectionToken, signal } from '@angular/core';
import { NgbActiveModal, NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from './controls/dialog-header';
import type { TextValues } from './language/fill';

/** Names of things under a heading; many of them scroll. */
export interface NameList {
  readonly heading?: string;
  readonly names: readonly string[];
}

/** Texts are keys of the translations or the words themselves. */
export interface Question<Answer extends string> {
  title: string;
  text?: string;
  /** For the placeholders of title and text. */
  values?: TextValues;
  /** In a heading, "d" is the number of its names. */
  lists?: readonly NameList[];
  /** In reading order; the last one is the next step and filled. `isDanger`: what it takes away can't be had back. */
  buttons: readonly { answer: Answer; text: string; isDanger?: boolean }[];
  /** A condition to be ticked before the last button works. */
  consent?: string;
  size?: 'sm' | 'md' | 'lg';
  /** There is nothing left to ask for: the question closes by itself. */
  isOver?: () => boolean;
}

/** Asks the customer and answers the chosen button, or nothing when the question was closed. */
export type Ask = <Answer extends string>(question: Question<Answer>) => Promise<Answer | undefined>;

export const ASK = new InjectionToken<Ask>('a question with buttons', {
  providedIn: 'root',
  factory: () => {
    const modals = inject(NgbModal);
    let last: QuestionDialog | undefined;
    return async <Answer extends string>(question: Question<Answer>) => {
      const { size = 'md' } = question;
      if (last?.joins(question)) return last.answer as Promise<Answer | undefined>;
      const dialog = modals.open(QuestionDialog, { centered: true, backdrop: 'static', size });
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

  /** The next step, so that Enter takes it; never what can't be undone. */
  protected readonly first = computed(() => {
    const { buttons, consent } = this.question();
    return consent ? undefined : buttons.findLast(({ isDanger }) => !isDanger);
  });

  /** Names under the same title come into one dialog, with the choices of whichever has more. */
  joins({ title, text, lists, buttons }: Question<string>): boolean {
    const open = this.question();
    if (!lists || !open.lists || text || open.text || open.title !== title) return false;
    this.question.set({
      ...open,
      // Names without a heading stand right under the title.
      lists: [...open.lists, ...lists].toSorted((one, other) => Number(!!one.heading) - Number(!!other.heading)),
      buttons: buttons.length > open.buttons.length ? buttons : open.buttons,
    });
    return true;
  }
}
