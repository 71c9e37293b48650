import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { productKind } from '#web/document/product-traits';
import { photosToDesign } from '#web/editors/shared/auto-design/look-at';
import { CalendarForm } from '#web/editors/shared/calendar/calendar-form';
import { isUnnamed, suggestedTitle } from '#web/editors/shared/default-name';
import { projectPrice } from '#web/editors/shared/project-price';
import { ProjectSession } from '#web/editors/shared/project-session';
import { askForPack } from './pack-dialog';

export interface Start {
  readonly way: 'by-hand' | 'by-itself';
  /** Name of the project. For a book this is the title, which may be empty. */
  readonly name: string;
  /** The pack for pages that the customer fills by hand. */
  readonly pack?: Pack;
}

/**
 * Asks for the title of a book or the name of a project, for the months of a calendar, and whether to lay out the pages
 * by hand or automatically.
 */
@Component({
  selector: 'app-start-dialog',
  imports: [CalendarForm, DialogHeader, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="choose('by-itself')">
      <app-dialog-header>{{ session.product().name }}</app-dialog-header>
      <div class="modal-body">
        <label class="form-label" for="projectName">{{
          (isBook ? 'modal.project_name_message' : 'lite.editor_import_mode.label_project_name') | translate
        }}</label>
        <input
          #field
          id="projectName"
          class="form-control mb-3"
          name="name"
          maxlength="100"
          autocomplete="off"
          ngbAutofocus
          [placeholder]="'lite.editor_import_mode.placeholder_project_name' | translate"
          [value]="name()"
          (input)="name.set(field.value)"
          (focus)="field.select()"
        />
        @if (isCalendar()) {
          <app-calendar-form />
        }
        <p class="text-secondary num mb-0">
          {{ 'lite.editor_import_mode.label_new_photos_info' | translate: { value1: photoCount() } }}
          @if (price(); as price) {
            <br />{{ 'web.mycart_pages' | translate: { d: pageCount()! } }}:
            <strong>{{ session.prices.formatPrice(price.productPrice) }}</strong>
          }
        </p>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" [disabled]="!canContinue()" (click)="choose('by-hand')">
          {{ 'lite.editor_import_mode.cta_add_manually' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [disabled]="!canContinue()">
          {{ 'lite.editor_import_mode.cta_auto_design' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StartDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  private readonly months = viewChild(CalendarForm);
  /** Number of pages of a book that is laid out automatically. */
  readonly pageCount = signal<number | undefined>(undefined);
  private readonly priceOfPages = projectPrice(this.session, () => this.pageCount() ?? this.session.pricedPages());
  protected readonly price = computed(() => (this.pageCount() ? this.priceOfPages() : undefined));
  protected readonly isBook = productKind(this.session.product().preview) === 'BOOK';
  /** The suggested title of a book, which may stay empty. Other projects are named after their product at first. */
  protected readonly name = signal(
    this.isBook
      ? suggestedTitle(this.session)
      : isUnnamed(this.session)
        ? this.session.product().name
        : this.session.projectName(),
  );
  protected readonly photoCount = computed(() => photosToDesign(this.session).length);
  protected readonly isCalendar = computed(() => !!this.session.editor.project().calendar);
  protected readonly canContinue = computed(() => this.isBook || !!this.name().trim());

  protected async choose(way: Start['way']): Promise<void> {
    const name = this.name().trim();
    if (!this.canContinue() || !((await this.months()?.apply()) ?? true)) return;
    // A book that is filled by hand gets its design first. If the customer closes that dialog, this one stays open.
    const pack = way === 'by-hand' ? await askForPack(this.session) : 'none';
    if (pack) this.modal.close({ way, name, pack: pack === 'none' ? undefined : pack } satisfies Start);
  }
}
