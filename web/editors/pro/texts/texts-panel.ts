import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { spineTextOf } from '#web/document/pages/spine';
import { productKind } from '#web/document/product-traits';
import { isAllowed, selectedObjects } from '#web/editors/shared/objects/rights';
import { openPage } from '#web/editors/shared/pages/page-commands';
import type { Scope } from '#web/editors/shared/pages/page-selection';
import { ProjectSession } from '#web/editors/shared/project-session';
import { addText } from '#web/editors/shared/texts/add-text';
import { ColourChoice } from '#web/editors/shared/texts/colours/colour-choice';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';

/** Adds texts to the open page, and changes the color of texts: the selected ones, those on selected pages or all. */
@Component({
  selector: 'app-texts-panel',
  imports: [ColourChoice, TranslatePipe],
  template: `
    <header>
      <h2>{{ 'resources.text_tab_head_title_text' | translate }}</h2>
      @if (mayAdd()) {
        <button type="button" class="btn btn-outline-secondary" (click)="add($event.detail)">
          {{ 'topmenu.add_text' | translate }}
        </button>
      }
      @if (isBook()) {
        <button type="button" class="btn btn-outline-secondary" [disabled]="!spine()" (click)="writeOnSpine()">
          {{ 'web.spine_text' | translate }}
        </button>
        @if (!spine()) {
          <p class="small text-secondary mb-0">{{ 'web.spine_too_thin' | translate }}</p>
        }
      }
    </header>
    <div class="scroll">
      @if (isText()) {
        <app-colour-choice [scope]="scope()" />
        <div class="btn-group-vertical w-100 mt-4" role="group">
          @for (entry of scopes; track entry.id) {
            <input
              class="btn-check"
              type="radio"
              name="scope"
              [id]="entry.id"
              [checked]="scope() === entry.id"
              (change)="scope.set(entry.id)"
            />
            <label class="btn btn-outline-secondary btn-sm" [attr.for]="entry.id">{{ entry.text | translate }}</label>
          }
        </div>
      }
    </div>
  `,
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextsPanel {
  private readonly session = inject(ProjectSession);
  protected readonly mayAdd = computed(() => isAllowed(this.session, 'TX_add'));
  protected readonly isText = computed(() => selectedObjects(this.session)[0]?.elementType === 'text');
  /** Ends with the selection for which it was chosen. */
  protected readonly scope = linkedSignal<unknown, Scope>({
    source: () => selectedObjects(this.session)[0]?.elementId,
    computation: () => 'single',
  });
  protected readonly scopes = [
    { id: 'single', text: 'topmenu.selected_object_type_text' },
    { id: 'selected', text: 'resources.text_selected_pages' },
    { id: 'all', text: 'resources.text_all_pages' },
  ] as const;

  protected readonly isBook = computed(() => productKind(this.session.product().preview) === 'BOOK');
  /** The text on the spine. Undefined while the spine is too thin for one. */
  protected readonly spine = computed(() => {
    const [cover] = this.session.editor.project().pages;
    return cover && spineTextOf(cover);
  });

  protected writeOnSpine(): void {
    const [cover] = this.session.editor.project().pages;
    openPage(this.session, cover!.id);
    void openTextDialog(this.session, this.spine()!);
  }

  protected readonly add = (clicks: number): Promise<void> => addText(this.session, clicks);
}
