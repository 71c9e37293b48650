import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { type OrderCheckCase, issuesToConfirm } from '#web/document/order-check';
import { hasHalves } from '#web/document/product-rules';
import { openPage } from '../pages/page-commands';
import { ProjectSession } from '../project-session';

const warnings: Readonly<Record<Exclude<OrderCheckCase, 'limitedResolution'>, string>> = {
  emptyPage: 'blank_info_popup.order_checklist_blankPage_warning',
  emptyPhotoContainer: 'blank_info_popup.order_checklist_blankImage_warning',
  lowResolution: 'blank_info_popup.order_checklist_resolution_warning',
  textCutOff: 'blank_info_popup.order_checklist_outSideText_warning',
  throughSpineTxt: 'resCheck.order_checklist_throughSpineTxt_warning',
  missingCharacters: 'web.missing_characters',
  blankTxt: 'blank_info_popup.order_checklist_blank_warning',
  blurred: 'blank_info_popup.order_checklist_blurred',
  underSign: 'blank_info_popup.order_checklist_under_sign',
  crowdedDay: 'lite.editor_calendar_look.no_room',
};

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
  protected readonly entries = computed(() => {
    const project = this.session.editor.project();
    const labels = this.session.labels();
    return issuesToConfirm(this.session.issues()).map(({ pageId, objects }) => {
      const index = project.pages.findIndex(({ id }) => id === pageId);
      const cases = [...new Set(objects.map((issue) => issue.case as keyof typeof warnings))];
      // The warning about an empty page makes the one about its empty holders unnecessary.
      const found = cases.includes('emptyPage') ? cases.filter((each) => each !== 'emptyPhotoContainer') : cases;
      const page = project.pages[index]!;
      // If the issues aren't all on the same side, the label names the whole spread.
      const side = objects.every((issue) => issue.side === objects[0]!.side) ? objects[0]!.side : undefined;
      return {
        page,
        isSingle: !hasHalves(page, this.session.product()),
        label: (side && labels[index]![side]) ?? labels[index]!.short,
        texts: found.map((each) => warnings[each]),
      };
    });
  });

  protected show(pageId: string): void {
    openPage(this.session, pageId);
    this.modal.dismiss();
  }
}
