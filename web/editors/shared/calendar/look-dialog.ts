import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { stylesFor } from '#web/document/calendar/drawn/looks';
import { monthArea, withLook } from '#web/document/calendar/drawn/place-months';
import { gridMonths } from '#web/document/months';
import type { MonthGrid, MonthLook } from '#web/document/project';
import { newMonthGrid } from '#web/document/templates';
import { ProjectSession } from '../project-session';
import { MonthPicture } from './month-picture';

/** The customer's own month in every look that it can have. */
@Component({
  selector: 'app-look-dialog',
  imports: [DialogHeader, MonthPicture, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'lite.editor_calendar_look.title' | translate }}</app-dialog-header>
    <div class="modal-body">
      @for (each of looks(); track $index) {
        <button
          type="button"
          [class.on]="each.isChosen"
          [attr.aria-pressed]="each.isChosen"
          [attr.aria-label]="('lite.editor_calendar_look.title' | translate) + ' ' + ($index + 1)"
          (click)="modal.close(each.look)"
        >
          <app-month-picture [marks]="each.marks" [size]="grid()" />
        </button>
      }
    </div>
  `,
  styles: `
    .modal-body {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(15rem, 1fr));
      gap: 1rem;
    }
    button {
      padding: 0.75rem;
      border: 1px solid var(--line);
      border-radius: var(--r-control);
      background: #fff;
    }
    button:hover {
      border-color: var(--line-2);
    }
    .on {
      outline: 2px solid var(--select);
      outline-offset: 2px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LookDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly project = this.session.editor.project;

  /** The month on the open page, or else the first one. */
  protected readonly grid = computed((): MonthGrid => {
    const { editor, product } = this.session;
    const objects = [editor.page(), ...this.project().pages].flatMap((page) => page?.objects ?? []);
    const [page] = this.project().pages;
    return (
      objects.find((object) => object.elementType === 'calendar-grid') ??
      newMonthGrid('', monthArea(product(), page ?? product()))
    );
  });

  protected readonly looks = computed(() => {
    const { calendar } = this.project();
    const grid = this.grid();
    if (!calendar) return [];
    const month = gridMonths(this.project()).get(grid.elementId) ?? calendar.first;
    const own = calendar.look;
    return stylesFor(grid).flatMap(({ style, presets }) =>
      presets.flatMap((preset) => {
        const look: MonthLook = preset === 'default' ? { style } : { style, preset };
        // Marks are kept by grid: each look has one of its own.
        const marks = this.session.months.monthMarks({ ...grid, gridConfig: undefined }, month, { ...calendar, look });
        return marks ? { look, marks, isChosen: own?.style === style && own.preset === look.preset } : [];
      }),
    );
  });
}

/** Lets the customer choose how the months look. */
export async function changeLook(session: ProjectSession): Promise<void> {
  const { editor, product } = session;
  editor.settle();
  const look = await session.dialog<MonthLook>(LookDialog, { size: 'xl', scrollable: true });
  if (look) editor.change('calendar_look', (project) => withLook(project, look, product()));
}
