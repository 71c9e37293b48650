/*
 * Collects a title, a colour and two options for a design and hands them to the function that
 * saves it. If the session already belongs to a design of the customer, the fields start with its
 * values and a further box offers to update it. Signals hold what is entered, and two more hold
 * the progress and failure of saving, from which the template takes its spinner and message. The
 * dialog closes after a successful save and otherwise keeps the entries for another try.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { Problem } from '#web/core/controls/problem';
import { colorPalette } from '#web/core/edition/palette';
import { ProjectSession } from '../project-session';
import { ColourPalette } from '../texts/colours/colour-palette';
import { DesignStore } from './design-store';
import { ownDesignOf, saveDesign } from './own-designs';

/**
 * Asks for the name and colour of the design as which the open page is saved. The dialog stays open if saving fails.
 */
@Component({
  selector: 'app-save-design',
  imports: [ColourPalette, DialogHeader, Problem, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="save()">
      <app-dialog-header [locked]="isSaving()">{{ 'save_design.save_design_title' | translate }}</app-dialog-header>
      <div class="modal-body d-grid gap-3">
        <div>
          <label class="form-label" for="design-name">{{ 'save_design.saveid_page_name' | translate }} *</label>
          <input
            #titleField
            id="design-name"
            class="form-control"
            name="name"
            maxlength="100"
            ngbAutofocus
            [value]="title()"
            (input)="title.set(titleField.value)"
          />
        </div>
        <div>
          <label class="form-label" for="design-colour">{{ 'save_design.saveid_page_color' | translate }} *</label>
          <input
            #colourField
            id="design-colour"
            class="form-control mb-2"
            name="colour"
            [value]="colour()"
            (input)="colour.set(colourField.value)"
          />
          <app-colour-palette [chosen]="colour()" (picked)="colour.set($event!)" />
        </div>
        @if (store.isDesigner()) {
          <label class="form-check">
            <input
              type="checkbox"
              class="form-check-input"
              name="public"
              [checked]="isPublic()"
              (change)="isPublic.set(!isPublic())"
            />
            <span class="form-check-label">{{ 'save_design.publish_idea_page' | translate }}</span>
          </label>
        }
        @if (former) {
          <label class="form-check">
            <input
              type="checkbox"
              class="form-check-input"
              name="update"
              [checked]="isUpdate()"
              (change)="isUpdate.set(!isUpdate())"
            />
            <span class="form-check-label">{{ 'save_design.update_idea_page' | translate }}</span>
          </label>
        }
        <app-problem [text]="hasFailed() ? 'modal.project_save_err_descrption_for_fatal' : ''" />
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="submit" class="btn btn-primary" [attr.aria-disabled]="isSaving() || !isComplete()">
          @if (isSaving()) {
            <span class="spinner-border spinner-border-sm" role="status"></span>
          }
          {{ 'save_design.design_save_popup' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaveDesignDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly store = inject(DesignStore);
  /**
   * Read once when the dialog is created, and not a signal. The fields below take their first
   * values from it, so it has to stay above them, and below the session and store that it needs.
   */
  protected readonly former = ownDesignOf(this.session, this.store);
  protected readonly title = signal(this.former?.title ?? '');
  /**
   * An empty colour also falls back to the first of the palette, because of || instead of ??. An
   * empty title, in contrast, is kept as it is.
   */
  protected readonly colour = signal(this.former?.color || colorPalette[0]!);
  /**
   * Starts unticked for a new design. The value is part of the notes even if the box isn't shown.
   */
  protected readonly isPublic = signal(this.former?.status === 'Active');
  protected readonly isUpdate = signal(!!this.former);
  protected readonly isSaving = signal(false);
  protected readonly hasFailed = signal(false);
  /**
   * The title needs more than spaces, and the colour needs exactly six hex digits with or without
   * a leading #. So "#1a2B3c" and "1a2b3c" are complete, but "#fff" isn't.
   */
  protected readonly isComplete = computed(() => !!this.title().trim() && /^#?[\da-f]{6}$/i.test(this.colour()));

  protected async save(): Promise<void> {
    // Ends a second submit while the first is still being saved. The button's aria-disabled
    // doesn't by itself stop a click.
    if (this.isSaving()) return;
    this.isSaving.set(true);
    // Takes away the message of an earlier failure while the new attempt runs.
    this.hasFailed.set(false);
    // If the box for updating is unticked, the former design isn't passed on, even though there is
    // one.
    const former = this.isUpdate() ? this.former : undefined;
    const notes = { title: this.title().trim(), color: this.colour(), isPublic: this.isPublic(), former };
    // An error counts as a failed save like the answer false. Without the catch, the lines below
    // would be skipped and the dialog would stay locked in its saving state.
    const isSaved = await saveDesign(this.session, this.store, notes).catch(() => false);
    this.isSaving.set(false);
    if (isSaved) this.modal.close();
    else this.hasFailed.set(true);
  }
}
