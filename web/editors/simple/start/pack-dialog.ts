/*
 * Lets the customer choose a design pack for a book. `askForPack` first rules out the cases with
 * nothing to ask and answers 'none' for them, then opens the dialog. The dialog keeps the code of
 * the chosen card and loads the full pack only when it is applied, so its caller receives a pack
 * that is ready to use.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { hasDesign } from '#web/document/designs/dress-alike';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { productKind } from '#web/document/product-traits';
import { PackCards } from '#web/editors/shared/packs/pack-cards';
import { loadCards, PackStore } from '#web/editors/shared/packs/pack-store';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Asks for the design of a new book. Closes with a pack, or with 'none' for plain pages. */
@Component({
  selector: 'app-pack-dialog',
  imports: [DialogHeader, PackCards, TranslatePipe],
  providers: [PackStore],
  template: `
    <app-dialog-header>{{ 'se.modal.pack_combination_title_txt' | translate }}</app-dialog-header>
    <div class="modal-body"><app-pack-cards [worn]="code()" (chosen)="code.set($event.code)" /></div>
    <div class="modal-footer border-0">
      <button type="button" class="btn btn-outline-secondary" (click)="modal.close('none')">
        {{ 'lite.editor_design_pack.without' | translate }}
      </button>
      <button type="button" class="btn btn-primary" [disabled]="!code()" [attr.aria-busy]="isBusy()" (click)="apply()">
        {{ 'lite.editor_design_pack.apply' | translate }}
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PackDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly store = inject(PackStore);
  private readonly toasts = inject(Toasts);
  protected readonly code = signal('');
  protected readonly isBusy = signal(false);

  protected async apply(): Promise<void> {
    // The button stays clickable while a pack loads, as it only reports being busy, so a second
    // click has to be stopped here.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    // The busy state ends on failure too, or the button would do nothing from then on.
    const pack: Pack | undefined = await this.store.load(this.code()).finally(() => this.isBusy.set(false));
    // Without a pack the dialog stays open, so that the customer can try again or choose another
    // one.
    if (pack) this.modal.close(pack);
    else this.toasts.error(noAnswer());
  }
}

/** Asks for a design if the book has none yet. Returns undefined if the customer closes the dialog. */
export async function askForPack(session: ProjectSession): Promise<Pack | 'none' | undefined> {
  const { preview, idpageGroupCode } = session.product();
  if (productKind(preview) !== 'BOOK' || !idpageGroupCode || hasDesign(session.editor.project())) return 'none';
  const offered = await loadCards(session.shop, idpageGroupCode);
  // Only a list that is known to be empty skips the question. If `loadCards` gives no list at all,
  // the dialog still opens.
  if (offered && !offered.length) return 'none';
  return session.dialog(PackDialog, { size: 'lg', scrollable: true, keyboard: false });
}
