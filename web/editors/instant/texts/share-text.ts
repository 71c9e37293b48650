/*
 * Lets the customer choose what to share of a text, then applies that choice to the project in one
 * editor change. The dialog closes with the `TextShare` of the pressed button, and this value goes
 * unchanged to `toAllPages`. Nothing changes without a selected text or without a choice.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { textSize } from '#web/canvas/texts/text-layout';
import { DialogHeader } from '#web/core/controls/dialog-header';
import type { Pack } from '#web/document/designs/packs/read-pack';
import type { Page } from '#web/document/project';
import { type TextShare, toAllPages } from '#web/document/texts/to-all-pages';
import { groundsOf } from '#web/editors/shared/packs/pack-tools';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { selectedTexts } from '#web/editors/shared/texts/text-tools';

/**
 * Copies the content of the selected text, its look or both to all other pages. The text color follows the background
 * color of each page.
 */
export async function shareText(session: ProjectSession, pack?: Pack): Promise<void> {
  const [text] = selectedTexts(session);
  // With several texts selected, only the first is shared. With none, `share` is undefined and no
  // dialog opens.
  const share = text && (await session.dialog<TextShare>(ShareTextDialog));
  // Finds the pack colour whose fill equals the page's ground and returns the text fill paired
  // with it. Without a pack or a match the result is undefined.
  const colourOn = (page: Page) => {
    const ground = groundsOf(page, 'spread').colour?.fill;
    return pack?.colours.find(({ fill }) => fill === ground)?.textFill;
  };
  // A `share` exists only together with a `text`, so `text.elementId` can be read below.
  if (!share) return;
  const { editor, product, layouts } = session;
  const automatic = { layouts: layouts(), random: Math.random, measure: textSize };
  editor.change('text_to_all', (project) => toAllPages(project, text.elementId, share, product(), automatic, colourOn));
}

/** Asks what to copy to all pages: content, look or both. Closes with a `TextShare`. */
@Component({
  selector: 'app-share-text',
  imports: [DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'se.modal.confirmation_text_apply_title' | translate }}</app-dialog-header>
    <div class="modal-body">
      <p>{{ 'se.modal.confirmation_text_apply_all_text' | translate }}</p>
      @for (way of ways; track way.share) {
        <button type="button" class="btn btn-outline-secondary w-100 text-start mb-2" (click)="modal.close(way.share)">
          <b>{{ 'se.modal.' + way.text | translate }}</b>
          <small class="d-block text-secondary">{{ 'se.modal.' + way.text + '_tooltip' | translate }}</small>
        </button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ShareTextDialog {
  protected readonly modal = inject(NgbActiveModal);
  /**
   * The buttons appear in this order. The template builds two keys from `text`, one for the label
   * and one ending in `_tooltip`.
   */
  protected readonly ways: readonly { readonly share: TextShare; readonly text: string }[] = [
    { share: 'text_style', text: 'confirmation_text_apply_all_ok_cta_txt' },
    { share: 'text_only', text: 'confirmation_text_only_cta_txt' },
    { share: 'style_only', text: 'confirmation_text_style_cta_txt' },
  ];
}
