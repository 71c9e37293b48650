/*
 * Asks for a name in a modal that stays open until the caller's `save` succeeds or the customer
 * dismisses it. `askForName` fills the signals `request` and `name`; the text field then edits
 * `name`, and `problem` is derived from both. Submitting sends the trimmed name and either closes
 * the dialog with true or shows the refusal at the field.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { problemOf, type Reply } from '#web/api/reply';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Control, Field, SentForm } from '#web/core/controls/field';
import type { ProblemText } from '#web/core/controls/problem';

export interface NameRequest {
  readonly title: string;
  readonly label: string;
  readonly ok: string;
  /** The current name. */
  readonly name?: string;
  /** Maximum length of the name. */
  readonly longest: number;
  /**
   * Gets the trimmed name. A reply without success keeps the dialog open, so that the customer can
   * change the name and try again.
   */
  readonly save: (name: string) => Promise<Reply>;
}

/** Asks the customer to name a photo or an album. Returns whether the name was saved. */
export async function askForName(modals: NgbModal, request: NameRequest): Promise<boolean> {
  const dialog = modals.open(LibraryNameDialog, { centered: true });
  // Both signals are filled before the first rendering, because the template and `problem` read
  // `request()!`.
  const { request: asked, name } = dialog.componentInstance as LibraryNameDialog;
  asked.set(request);
  name.set(request.name ?? '');
  return (dialog.result as Promise<boolean>).catch(() => false);
}

@Component({
  selector: 'app-library-name-dialog',
  imports: [Control, DialogHeader, Field, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="save()">
      <app-dialog-header>{{ request()!.title | translate }}</app-dialog-header>
      <div class="modal-body">
        <app-field [label]="request()!.label" [problem]="problem()" [refusal]="refusal()">
          <input
            #field
            appControl
            id="renameInputField"
            class="form-control"
            [maxLength]="request()!.longest"
            [(value)]="name"
          />
        </app-field>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
          {{ 'web.myphotos_album_add_pop_up_cancel_cta' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [attr.aria-busy]="isBusy()">
          {{ request()!.ok | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class LibraryNameDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  readonly request = signal<NameRequest | undefined>(undefined);
  readonly name = signal('');
  protected readonly refusal = signal('');
  /** Stored names can be longer than new ones may be. */
  protected readonly problem = computed((): ProblemText => {
    // Measures the trimmed name, since that is what gets saved. With a limit of 20, a stored name
    // of 25 characters yields the limit text with 20 filled in, three spaces count as 0 and are
    // reported as missing, and exactly 20 characters pass.
    const { length } = this.name().trim();
    const { longest } = this.request()!;
    if (length > longest) return { text: 'web.character_limit_title', values: { d: longest } };
    return length ? '' : 'web.myphotos_name_missing';
  });
  protected readonly isBusy = signal(false);

  /**
   * Selects the whole current name, so that typing replaces it. The input doesn't exist yet in the
   * constructor, which is why this waits for the first rendering.
   */
  constructor() {
    // Waits until the dialog has focused its first button.
    afterNextRender(() => setTimeout(() => this.field().nativeElement.select()));
  }

  protected async save(): Promise<void> {
    // The template marks the submit button as busy but doesn't disable it, so a second click or
    // Enter during a request has to be stopped here.
    if (this.problem() || this.isBusy()) return;
    const { save } = this.request()!;
    const name = this.name().trim();
    // Removes the refusal of an earlier attempt, so that it isn't shown while the new one is
    // running.
    this.refusal.set('');
    this.isBusy.set(true);
    const reply = await save(name);
    this.isBusy.set(false);
    if (reply.success) this.modal.close(true);
    else this.refusal.set(problemOf(reply));
  }
}
