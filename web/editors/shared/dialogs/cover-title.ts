/*
 * Covers the title of a book from the question before the order to the text on the cover. The
 * check decides whether the dialog is needed at all, and the dialog either writes a title or notes
 * that none is wanted. Both outcomes are kept in the session's wish, where an empty title stands
 * for a deliberate decision and differs from a missing one. Writing the title is a function of its
 * own, so that it can be used without the dialog.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { freeTextSlots } from '#web/document/layout/change-layout';
import { layoutIdOf } from '#web/document/layout/sides';
import { hasSpineText, hasTitle, coverTitleOf, withCoverTitle } from '#web/document/pages/cover-title';
import { productKind } from '#web/document/product-traits';
import { DesignMemory } from '../auto-design/design-memory';
import { isUnnamed, suggestedTitle } from '../default-name';
import { titleInLayout } from '../layouts/layout-tools';
import { ProjectSession } from '../project-session';
import { PrintedField } from '../texts/printed-field';

/**
 * Asks for the title on the front of a book. Closes with true once the customer has entered a title or chosen to have
 * none.
 */
@Component({
  selector: 'app-cover-title',
  imports: [DialogHeader, PrintedField, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="save()">
      <app-dialog-header>{{ 'modal.project_name_message' | translate }}</app-dialog-header>
      <div class="modal-body">
        <input
          #field
          appPrinted
          class="form-control"
          name="title"
          maxlength="100"
          autocomplete="off"
          ngbAutofocus
          [attr.aria-label]="'modal.project_name_message' | translate"
          [placeholder]="'lite.editor_import_mode.placeholder_project_name' | translate"
          [value]="title()"
          (input)="title.set(field.value)"
          (focus)="field.select()"
        />
        @if (hasSpine) {
          <label class="form-check mt-3">
            <input
              type="checkbox"
              class="form-check-input"
              name="spine"
              [checked]="onSpine()"
              (change)="onSpine.set(!onSpine())"
            />
            <span class="form-check-label">{{ 'modal.project_name_checkbox' | translate }}</span>
          </label>
        }
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="leaveOut()">
          {{ 'modal.without_title' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [disabled]="!title().trim()">
          {{ 'modal.project_name_ok' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CoverTitleDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly title = signal(suggestedTitle(this.session));
  /**
   * Decides whether the box for the spine is shown. It also gives the box its first value, so a
   * book without text on the spine keeps false.
   */
  protected readonly hasSpine = hasSpineText(this.session.editor.project());
  protected readonly onSpine = signal(this.hasSpine);

  protected save(): void {
    const title = this.title().trim();
    // A title of spaces must not get further, since an empty title in the wish would mean that the
    // customer wants none.
    if (!title) return;
    this.session.editor.settle();
    bringTitle(this.session, title, {}, this.onSpine());
    this.modal.close(true);
  }

  protected leaveOut(): void {
    // The empty string is what lets confirmTitle pass at once the next time, without asking again.
    this.session.wish.update((wish) => ({ ...wish, title: '' }));
    this.modal.close(true);
  }
}

/** Writes the title onto the front of the book. A project without a name of its own is named after it. */
export function bringTitle(
  session: ProjectSession,
  title: string,
  step: object,
  onSpine = hasSpineText(session.editor.project()),
): void {
  // If the caller leaves out onSpine, the default is worked out from the project at the time of
  // the call.
  const { editor, context, projectName, wish } = session;
  const { titleLook } = session.get(DesignMemory);
  // Replaces an earlier decision to have no title, too.
  wish.update((before) => ({ ...before, title }));
  // A name that the customer has given stays as it is.
  if (isUnnamed(session)) projectName.set(title);
  // The remembered look is spread last, so it wins over properties of the same name in the text.
  // The step is handed on to the editor unchanged.
  editor.change(
    'project_name',
    (project) =>
      withCoverTitle(project, title, onSpine, context(), (text) => titleInLayout(session, { ...text, ...titleLook })),
    step,
  );
}

/**
 * Asks for the title of a book before ordering, if the front has an empty place for it. Returns whether the order can
 * go on.
 */
export async function confirmTitle(session: ProjectSession): Promise<boolean> {
  const { editor, layouts, product, wish } = session;
  const project = editor.project();
  const page = project.pages.find(({ kind }) => kind === 'cover');
  // The order goes on without a question if there is no cover, the product isn't a book, a title
  // exists or the customer has declined one. A wish without a title is undefined, not '', and so
  // doesn't count as declined.
  if (!page || productKind(product().preview) !== 'BOOK' || hasTitle(project) || wish().title === '') return true;
  const place = { project, page, side: 'right', product: product() } as const;
  // Only the first free place matters here. It is undefined if the front has none.
  const [free] = freeTextSlots(place, layouts().byId(layoutIdOf(page, 'right', product())));
  // With neither a free place nor a title text on the cover, the result is true and the dialog
  // isn't opened. Otherwise the dialog's answer counts, and a missing answer becomes false and
  // holds the order back.
  return (!free && !coverTitleOf(page)) || !!(await session.dialog<boolean>(CoverTitleDialog));
}
