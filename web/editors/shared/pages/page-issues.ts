import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import type { OrderCheckCase, OrderCheckIssue } from '#web/document/order-check';
import { ProjectSession } from '../project-session';
import { openPage } from './page-commands';

/** What may print badly. What is merely unfinished comes up when the project is ordered. */
const warnings: Partial<Readonly<Record<OrderCheckCase, string>>> = {
  lowResolution: 'blank_info_popup.order_checklist_resolution_warning',
  limitedResolution: 'resCheck.resolution_notsufficient_msg',
  textCutOff: 'resCheck.order_checklist_outSideText_warning',
  throughSpineTxt: 'resCheck.order_checklist_throughSpineTxt_warning',
  missingCharacters: 'web.missing_characters',
};

export const isWarning = (issue: OrderCheckIssue): boolean => issue.case in warnings;

/** How many things on the pages need the customer's eye; leads to each of them. */
@Component({
  selector: 'app-page-issues',
  imports: [LibIconComponent, NgbDropdownModule, TranslatePipe],
  template: `
    @if (entries().length) {
      <div ngbDropdown placement="top-end" container="body" #list="ngbDropdown">
        <button
          type="button"
          class="btn btn-light issue"
          ngbDropdownToggle
          [title]="'topmenu.page_has_issues' | translate"
          [attr.aria-label]="('topmenu.page_has_issues' | translate) + ' ' + entries().length"
        >
          <lib-icon name="alert-triangle" /><span class="num">{{ entries().length }}</span>
        </button>
        <div ngbDropdownMenu class="list">
          @if (list.isOpen()) {
            <div class="dropdown-header">{{ 'topmenu.page_has_issues_title' | translate }}</div>
            @for (entry of entries(); track entry.elementId + entry.text) {
              <button type="button" ngbDropdownItem (click)="show(entry.pageId, entry.elementId)">
                <strong>{{ entry.label }}</strong> {{ entry.text | translate }}
              </button>
            }
          }
        </div>
      </div>
    }
  `,
  styles: `
    .issue {
      color: var(--warn);
    }
    .dropdown-toggle::after {
      display: none;
    }
    .list {
      max-height: 20rem;
      overflow-y: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageIssuesList {
  private readonly session = inject(ProjectSession);

  protected readonly entries = computed(() => {
    const labels = new Map(
      this.session.editor.project().pages.map(({ id }, index) => [id, this.session.labels()[index]!.short]),
    );
    return this.session.issues().flatMap(({ pageId, objects }) =>
      objects.filter(isWarning).map((issue) => ({
        pageId,
        elementId: issue.elementId!,
        label: labels.get(pageId)!,
        text: warnings[issue.case]!,
      })),
    );
  });

  protected show(pageId: string, elementId: string): void {
    openPage(this.session, pageId);
    this.session.editor.selection.set([elementId]);
  }
}
