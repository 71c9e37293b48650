/*
 * Turns a flat list of findings into one entry for each affected page, with a picture, a label and
 * the texts of its problems. The entries follow the open project, so they are worked out again
 * when the project, its labels or the findings change. Going to a page ends the dialog without
 * consent to the order.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { DialogHeader } from '#web/core/controls/dialog-header';
import type { Finding } from '#web/document/order-check';
import { hasHalves } from '#web/document/product-rules';
import { openPage } from '../pages/page-commands';
import { ProjectSession } from '../project-session';

/**
 * Lists pages that may not print as intended, before they are ordered. Closes with true if the customer orders anyway.
 */
@Component({
  selector: 'app-page-check',
  imports: [DialogHeader, PagePicture, TranslatePipe],
  templateUrl: './page-check.html',
  styleUrl: './page-check.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageCheckDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  /**
   * Public because the findings come from outside the dialog. Until they are set, the list is
   * empty.
   */
  readonly findings = signal<readonly Finding[]>([]);
  protected readonly entries = computed(() => {
    const project = this.session.editor.project();
    const labels = this.session.labels();
    // Keeps the order of the pages, not of the findings. An empty array makes a page drop out of
    // the result.
    return project.pages.flatMap((page, index) => {
      const found = this.findings().filter(({ pageId }) => pageId === page.id);
      if (!found.length) return [];
      // If the findings aren't all on the same side, the label names the whole spread.
      const side = found.every((each) => each.side === found[0]!.side) ? found[0]!.side : undefined;
      // Two findings with the same text on the left and right give one text and the short label of
      // the spread.
      return {
        page,
        isSingle: !hasHalves(page, this.session.product()),
        label: (side && labels[index]![side]) ?? labels[index]!.short,
        texts: [...new Set(found.map(({ text }) => text))],
      };
    });
  });

  /**
   * Dismisses instead of closing with true, which would mean ordering anyway.
   */
  protected show(pageId: string): void {
    openPage(this.session, pageId);
    this.modal.dismiss();
  }
}
