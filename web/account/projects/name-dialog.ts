import { ChangeDetectionStrategy, Component, inject, linkedSignal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Control, Field, SentForm } from '#web/core/controls/field';
import type { TextValues } from '#web/core/language/fill';

export interface NamedProduct {
  readonly productCode: string;
  readonly online_text: string;
}

export interface NameAnswer {
  readonly name: string;
  /** The first product if there was no choice. Empty without products. */
  readonly productCode: string;
  readonly copyIdPages: boolean;
}

/** All texts except `name` and `values` are text keys. */
export interface NameQuestion {
  readonly title: string;
  readonly text?: string;
  readonly values?: TextValues;
  readonly label: string;
  readonly name: string;
  readonly cancel: string;
  readonly ok: string;
  /** The products to which the project can be converted, starting with the current one. */
  readonly products?: readonly NamedProduct[];
  /** Label of a checkbox for designers. */
  readonly idPages?: string;
  /**
   * Saves the answer, and returns the reason if that failed. The dialog stays open with everything that was typed until
   * the answer is saved.
   */
  readonly save: (answer: NameAnswer) => Promise<string | undefined>;
}

/** Asks for the name of a project or of its copy, and for the product of the copy. */
@Component({
  selector: 'app-project-name',
  imports: [Control, DialogHeader, Field, SentForm, TranslatePipe],
  templateUrl: './name-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NameDialog {
  protected readonly modal = inject(NgbActiveModal);
  readonly question = signal<NameQuestion | null>(null);
  protected readonly name = linkedSignal(() => this.question()?.name ?? '');
  protected readonly productCode = linkedSignal(() => this.question()?.products?.[0]?.productCode ?? '');
  protected readonly refusal = signal('');
  protected readonly isBusy = signal(false);

  protected async save(answer: NameAnswer): Promise<void> {
    if (this.isBusy() || !answer.name) return;
    this.refusal.set('');
    this.isBusy.set(true);
    const problem = await this.question()!
      .save(answer)
      .finally(() => this.isBusy.set(false));
    if (problem === undefined) this.modal.close();
    else this.refusal.set(problem);
  }
}
