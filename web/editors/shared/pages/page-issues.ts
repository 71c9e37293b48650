/*
 * Narrows the session's issues to those that have a text in `warnings` and shows them as a button
 * with their number and a menu. The entries are computed from the project, the page labels, the
 * photos and the issues, so the number and the menu come from the same list. Choosing an entry
 * opens its page and selects the object concerned. The page tiles mark pages with the same
 * `isWarning`, so a case added to the table also shows up there.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import type { PageCase, PageFinding } from '#web/document/order-check';
import { layerTitle } from '../objects/layers';
import { ProjectSession } from '../project-session';
import { openPage } from './page-commands';

/** Issues that may print badly. Things that are merely unfinished are only reported when the project is ordered. */
const warnings: Partial<Readonly<Record<PageCase, string>>> = {
  lowResolution: 'blank_info_popup.order_checklist_resolution_warning',
  limitedResolution: 'resCheck.resolution_notsufficient_msg',
  blurred: 'blank_info_popup.order_checklist_blurred',
  textCutOff: 'resCheck.order_checklist_outSideText_warning',
  throughSpineTxt: 'resCheck.order_checklist_throughSpineTxt_warning',
  underSign: 'blank_info_popup.order_checklist_under_sign',
  overText: 'blank_info_popup.order_checklist_over_text',
  faintText: 'blank_info_popup.order_checklist_faint_text',
  missingCharacters: 'web.missing_characters',
};

export const isWarning = (issue: PageFinding): boolean => issue.case in warnings;

/** Number of issues on the pages, with a menu that leads to each of them. */
@Component({
  selector: 'app-page-issues',
  imports: [Icon, NgbDropdownModule, TranslatePipe],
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
                <strong>{{ entry.label }}</strong>
                <span class="name">{{ entry.name | translate }}</span>
                {{ entry.text | translate }}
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
    .list {
      max-height: 20rem;
      overflow-y: auto;
    }
    .name {
      display: inline-block;
      max-width: 15ch;
      margin: 0 0.5rem;
      overflow: hidden;
      text-overflow: ellipsis;
      vertical-align: bottom;
      color: var(--ink-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageIssuesList {
  private readonly session = inject(ProjectSession);

  /**
   * Page labels and object titles are put into maps by id first, so that an issue needs only two
   * lookups. The assertions below rely on each warning having an `elementId` that belongs to an
   * object in the current project.
   */
  protected readonly entries = computed(() => {
    const { editor, issues, labels: names, photos } = this.session;
    const { pages } = editor.project();
    // Labels are matched by position: the page at index 2 takes `names()[2]`. The list must
    // therefore have one label per page, in page order.
    const labels = new Map(pages.map(({ id }, index) => [id, names()[index]!.short]));
    // Calendar grids get no title. A case that is reported on a grid would thus have no `name`
    // here if it were added to `warnings`.
    const titles = new Map(
      pages.flatMap(({ objects }) =>
        objects.flatMap((object) =>
          object.elementType === 'calendar-grid' ? [] : [[object.elementId, layerTitle(object, photos)] as const],
        ),
      ),
    );
    // Entries keep the order of the issues. An object with two cases, such as `blurred` and
    // `faintText`, gives two entries, which is why the template tracks them by element and text
    // together. After the filter, `warnings[issue.case]` has a text.
    return issues()
      .filter(isWarning)
      .map((issue) => ({
        pageId: issue.pageId,
        elementId: issue.elementId!,
        label: labels.get(issue.pageId)!,
        name: titles.get(issue.elementId!)!,
        text: warnings[issue.case]!,
      }));
  });

  protected show(pageId: string, elementId: string): void {
    openPage(this.session, pageId);
    // Replaces the previous selection, so only the object with the issue is selected.
    this.session.editor.selection.set([elementId]);
  }
}
