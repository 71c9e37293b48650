/*
 * Lets the customer pick a product and copies the project for it on the server. The dialog opens
 * with the project's own product at once and adds the alternatives when the shop answers. It
 * closes with a product code only; saving and copying happen afterwards in the function that
 * opened it. That function returns the codes needed to open the copy, or undefined if the customer
 * cancels or a step fails.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import type { OpenRequest } from '#web/editors/shared/opening';
import { ProjectSession } from '#web/editors/shared/project-session';
import { save } from '#web/editors/shared/saving';

interface Format {
  readonly productCode: string;
  readonly name: string;
}

/** Asks which product the copy of a project is for: the same, or one that the shop names beside it. */
@Component({
  selector: 'app-copy-dialog',
  imports: [DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'lite.editor_workspace.copy_title' | translate }}</app-dialog-header>
    <div class="modal-body">
      <p>{{ 'lite.editor_workspace.copy_text' | translate }}</p>
      <fieldset class="d-grid gap-2">
        <legend class="visually-hidden">{{ 'lite.editor_workspace.copy_format' | translate }}</legend>
        @for (format of formats(); track format.productCode) {
          <label class="form-check">
            <input
              type="radio"
              class="form-check-input"
              name="format"
              [checked]="format.productCode === chosen()"
              (change)="chosen.set(format.productCode)"
            />
            <span class="form-check-label">{{ format.name }}</span>
          </label>
        }
      </fieldset>
    </div>
    <div class="modal-footer border-0 pt-0">
      <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
        {{ 'cancel' | translate }}
      </button>
      <button type="button" class="btn btn-primary" (click)="modal.close(chosen())">
        {{ 'lite.editor_workspace.copy_btn' | translate }}
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly own = this.session.product();
  protected readonly formats = signal<readonly Format[]>([this.own]);
  protected readonly chosen = signal(this.own.productCode);

  constructor() {
    // Not awaited, so the dialog is usable with its own product while the request runs.
    void this.load();
  }

  /** Without an answer the project can still be copied as it is. */
  private async load(): Promise<void> {
    const { productCode } = this.own;
    const reply = await this.session.shop.getAlternateProducts({ productCode });
    if (!reply.success) return;
    // The own product is taken out here because it is put first below: for a project in A, a reply
    // of B, A, C becomes A, B, C.
    const others = reply.data
      .filter(({ oemProductCode }) => oemProductCode !== productCode)
      .map((each) => ({ productCode: each.oemProductCode, name: each.online_text || each.online_title }));
    // The choice needs no update, since the entries offered before remain in the list.
    this.formats.set([this.own, ...others]);
  }
}

/** Copies the open project as it is now, for the product that the customer chooses; answers where the copy opens. */
export async function copyProject(session: ProjectSession): Promise<OpenRequest | undefined> {
  const { shop, toasts } = session;
  const productCode = await session.dialog<string>(CopyDialog);
  // The copy request names the album by its code and carries no pages, so changes that aren't
  // saved first would be missing from the copy. A cancelled dialog gives no product code and ends
  // here, before anything is saved.
  if (!productCode || !(await save(session))) return undefined;
  // The new code is created here and sent along, so the answer below can name the copy without
  // reading it from the reply.
  const albumCode = crypto.randomUUID();
  const reply = await shop.setCopyProject({
    projectName: session.projectName(),
    oldAlbum: session.albumCode(),
    newAlbum: albumCode,
    productCode,
    copyIdPage: 'No',
  });
  if (reply.success) return { productCode, albumCode };
  // Shows the shop's own message if there is one, otherwise a general text for a failed save.
  toasts.error(reply.message || 'modal.project_save_error_title');
  return undefined;
}
