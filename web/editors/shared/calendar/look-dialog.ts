/*
 * Previews the looks of a month with sample dates and applies the chosen one to the project as a
 * single change. The values build on each other: the grid decides which styles are offered, the
 * chosen style decides which presets appear, and each preset becomes marks for a MonthPicture.
 * Until the dialog closes with a look, the choice lives in `chosen` alone.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { hidesDates, stylesFor } from '#web/document/calendar/drawn/looks';
import { monthArea, withLook } from '#web/document/calendar/drawn/place-months';
import { isHoliday } from '#web/document/calendar/entries';
import { gridMonths } from '#web/document/months';
import type { DayEntry, MonthGrid, MonthLook } from '#web/document/project';
import { newMonthGrid } from '#web/document/templates';
import { ProjectSession } from '../project-session';
import { MonthPicture } from './month-picture';

/** Days and colours of the sample dates in the previews. */
const samples = [
  [3, '#0078ff'],
  [7, '#e74c3c'],
  [12, '#2ecc71'],
  [15, '#f39c12'],
  [20, '#9b59b6'],
  [25, '#1abc9c'],
] as const;

/** Dialog with all looks that the months can have, grouped by style. Each is shown on a page with a photo. */
@Component({
  selector: 'app-look-dialog',
  imports: [DialogHeader, Icon, MonthPicture, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'lite.editor_calendar_look.title' | translate }}</app-dialog-header>
    <div class="modal-body steady">
      <div class="styles" role="tablist">
        @for (each of styles(); track each.style) {
          <button
            type="button"
            role="tab"
            class="btn btn-sm"
            [class]="each.style === chosen().style ? 'btn-primary' : 'btn-outline-secondary'"
            [attr.aria-selected]="each.style === chosen().style"
            (click)="chosen.set({ style: each.style })"
          >
            {{ 'se.calendar.style.' + each.style | translate }}
          </button>
        }
      </div>
      <div class="cards">
        @for (each of looks(); track each.preset) {
          <button
            type="button"
            class="card"
            [class.on]="each.isChosen"
            [attr.aria-pressed]="each.isChosen"
            (click)="chosen.set(each.look)"
            (dblclick)="modal.close(each.look)"
          >
            <span class="sheet">
              <span class="photo"><lib-icon name="photo" /></span>
              <app-month-picture [marks]="each.marks" [size]="grid()" />
            </span>
            {{ 'se.calendar.preset.' + each.preset | translate }}
          </button>
        }
      </div>
    </div>
    <div class="modal-footer border-0">
      @if (losesDates()) {
        <span class="me-auto text-secondary" role="status">{{
          'lite.editor_calendar_look.without_dates' | translate
        }}</span>
      }
      <button type="button" class="btn btn-primary" (click)="modal.close(chosen())">
        <lib-icon name="check" />{{ 'se.calendar.apply_style' | translate }}
      </button>
    </div>
  `,
  styleUrl: './look-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class LookDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly texts = inject(TranslateService);
  private readonly project = this.session.editor.project;

  /** The month on the open page, or else the first one. */
  protected readonly grid = computed((): MonthGrid => {
    const { editor, product } = this.session;
    // The open page comes first, so its grid is found before those of other pages. It occurs again
    // among the pages, which does no harm as only the first match counts.
    const objects = [editor.page(), ...this.project().pages].flatMap((page) => page?.objects ?? []);
    const [page] = this.project().pages;
    // A project without any grid gets a temporary one, so the previews still have a size. If there
    // are no pages either, the product stands in for the page.
    return (
      objects.find((object) => object.elementType === 'calendar-grid') ??
      newMonthGrid('', monthArea(product(), page ?? product()))
    );
  });

  protected readonly styles = computed(() => stylesFor(this.grid()));
  /**
   * Must stay below `grid` and `styles`: field initialisers run in order, and firstLook() reads
   * both.
   */
  protected readonly chosen = signal(this.firstLook());

  /** Whether the customer has entered dates that wouldn't be printed. */
  protected readonly losesDates = computed(
    () => hidesDates({ look: this.chosen() }) && this.project().calendar?.entries.some((entry) => !isHoliday(entry)),
  );

  /**
   * Starts with the calendar's own look if its style is offered for this grid, otherwise with the
   * first style and no preset. At least one style has to be offered.
   */
  private firstLook(): MonthLook {
    const own = this.project().calendar?.look;
    const [first] = this.styles();
    return own && this.styles().some(({ style }) => style === own.style) ? own : { style: first!.style };
  }

  /**
   * Builds a card for each preset of the chosen style. It is computed again when the project, the
   * grid or the choice changes.
   */
  protected readonly looks = computed(() => {
    const { calendar } = this.project();
    const [grid, chosen] = [this.grid(), this.chosen()];
    if (!calendar) return [];
    // The temporary grid belongs to no month, so the calendar's first month is drawn for it.
    const month = gridMonths(this.project()).get(grid.elementId) ?? calendar.first;
    // The texts are numbered from 1: the first sample, on day 3, takes "se.calendar.sample.1".
    const entries = samples.map(([date, color], index): DayEntry => {
      return { ...month, date, color, text: String(this.texts.instant(`se.calendar.sample.${index + 1}`)) };
    });
    const { presets = [] } = this.styles().find(({ style }) => style === chosen.style) ?? {};
    return presets.flatMap((preset) => {
      // The preset "default" is expressed by leaving the field out, so its look is just the style.
      // Other presets are written into the look.
      const look: MonthLook = { style: chosen.style, ...(preset !== 'default' && { preset }) };
      // Marks are cached by grid, so each look needs a grid of its own.
      const own = { ...grid, gridConfig: undefined };
      // The look and the samples override those of the calendar, so the customer's own dates don't
      // show up in the previews.
      const marks = this.session.months.monthMarks(own, month, { ...calendar, look, entries });
      // A preset without marks gets no card. A missing preset is read as "default" here, so that
      // card is highlighted right after a click on a style, which sets the style alone.
      return marks ? { preset, look, marks, isChosen: (chosen.preset ?? 'default') === preset } : [];
    });
  });
}

/** Lets the customer choose how the months look. */
export async function changeLook(session: ProjectSession): Promise<void> {
  const { editor, product } = session;
  editor.settle();
  const look = await session.dialog<MonthLook>(LookDialog, { size: 'xl', scrollable: true });
  // The project stays as it is if the dialog returns no look.
  if (look) editor.change('calendar_look', (project) => withLook(project, look, product()));
}
