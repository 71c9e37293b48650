/*
 * Edits a copy of the project's name and writes it back when the form is sent. Before that, it
 * compares the old name with the title on the cover to find out whether the two belong together,
 * and if so changes the title along with the name. Cancelling leaves both untouched.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { coverTitleOf } from '#web/document/pages/cover-title';
import { removeEmoji } from '#web/document/texts/emoji';
import { ProjectSession } from '../project-session';
import { PrintedField } from '../texts/printed-field';
import { bringTitle } from './cover-title';

/**
 * Asks for the project's name. If the old name is also the title of the book, the title changes, too. Any other title
 * stays.
 */
@Component({
  selector: 'app-project-name',
  imports: [DialogHeader, PrintedField, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="save()">
      <app-dialog-header>{{ 'topmenu.home_project_name' | translate }}</app-dialog-header>
      <div class="modal-body">
        <input
          #field
          appPrinted
          class="form-control"
          name="name"
          maxlength="100"
          autocomplete="off"
          ngbAutofocus
          [attr.aria-label]="'topmenu.home_project_name' | translate"
          [placeholder]="'modal.project_name_placeholder' | translate"
          [value]="name()"
          (input)="name.set(field.value)"
          (focus)="field.select()"
        />
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
          {{ 'modal.project_name_cancel' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [disabled]="!name().trim()">
          {{ 'modal.project_name_ok' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectNameDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly name = signal(this.session.projectName());

  protected save(): void {
    const { session } = this;
    const { editor, projectName } = session;
    // The former name is read before anything changes, because bringTitle can itself set the
    // project's name.
    const [name, former] = [this.name().trim(), projectName()];
    if (!name) return;
    editor.settle();
    const cover = editor.project().pages.find(({ kind }) => kind === 'cover');
    // The former name is compared without emoji and outer spaces, so "Summer" followed by an emoji
    // still matches the title "Summer". An unchanged name or a project without a cover skips this
    // step.
    if (name !== former && cover && coverTitleOf(cover)?.text === removeEmoji(former).trim())
      bringTitle(session, name, {});
    // Needed even after bringTitle, which sets the name only for a project that has none of its
    // own.
    projectName.set(name);
    this.modal.close(true);
  }
}
