import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { hasSpineText, hasTitle, withCoverTitle } from '#web/document/pages/cover-title';
import { getEditorType } from '#web/document/product-rules';
import { isDate } from '../first-name';
import { titleInLayout } from '../layouts/layout-tools';
import { ProjectSession } from '../project-session';

/** Asks for the project's name, which a book bears as its title. Closed with true when there is one. */
@Component({
  selector: 'app-project-name',
  imports: [DialogHeader, FormsModule, TranslatePipe],
  template: `
    <form (ngSubmit)="save()">
      <app-dialog-header>{{ 'modal.project_name_title' | translate }}</app-dialog-header>
      <div class="modal-body">
        <label class="form-label" for="projectNameTextId">{{
          (isBook ? 'modal.project_name_message' : 'topmenu.home_project_name') | translate
        }}</label>
        <input
          id="projectNameTextId"
          class="form-control"
          name="name"
          maxlength="100"
          autocomplete="off"
          ngbAutofocus
          [placeholder]="'modal.project_name_placeholder' | translate"
          [(ngModel)]="name"
        />
        @if (hasSpine) {
          <label class="form-check mt-3">
            <input type="checkbox" class="form-check-input" name="spine" [(ngModel)]="onSpine" />
            <span class="form-check-label">{{ 'modal.project_name_checkbox' | translate }}</span>
          </label>
        }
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
  /** A date that the program made up is no title. */
  protected readonly name = signal(isDate(this.session.projectName()) ? '' : this.session.projectName());
  protected readonly isBook = getEditorType(this.session.product().preview) === 'BOOK';
  protected readonly hasSpine = hasSpineText(this.session.editor.project());
  protected readonly onSpine = signal(this.hasSpine);

  protected save(): void {
    const { session } = this;
    const { editor, projectName, context } = session;
    const name = this.name().trim();
    if (!name) return;
    editor.settle();
    if (name !== projectName() || !hasTitle(editor.project()))
      editor.change('project_name', (project) =>
        withCoverTitle(project, name, this.onSpine(), context(), (title) =>
          titleInLayout(session, { ...title, ...session.titleLook }),
        ),
      );
    projectName.set(name);
    this.modal.close(true);
  }
}
