import { ChangeDetectionStrategy, Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { dateLocale } from '#web/core/edition/globals';
import { isInRange } from '#web/document/calendar/entries';
import { isPast } from '#web/document/calendar/range-choices';
import type { DayEntry } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { CalendarForm } from './calendar-form';
import { savedFor, withYearly, yearsOfSaved } from './event-choices';
import { askForFamily } from './members-dialog';
import { loadSavedDays, savedEntries } from './saved-dates';

/**
 * Asks for the months of a calendar: if it is new and needs them, if it has begun since it was designed, or if the
 * customer wants to change them.
 */
@Component({
  selector: 'app-calendar-dialog',
  imports: [CalendarForm, DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header [locked]="isNew()">{{ 'calendar.title' | translate }}</app-dialog-header>
    <div class="modal-body">
      <p>{{ (occasion() === 'begun' ? 'calendar.has_begun' : 'calendar.description') | translate }}</p>
      <app-calendar-form
        [button]="isNew() ? 'calendar.create_calendar' : 'settings.save_btn'"
        [isQuestion]="isNew()"
        [proposesNew]="occasion() === 'begun'"
        (applied)="addDates(); modal.close(true)"
      >
        @if (dates().length) {
          <fieldset class="mb-3">
            <legend class="form-label fs-6">{{ 'se.calendar.own_entries' | translate }}</legend>
            <div class="dates">
              @for (entry of dates(); track entry) {
                <label class="form-check">
                  <input
                    type="checkbox"
                    class="form-check-input"
                    [checked]="!leftOut().has(entry)"
                    (change)="toggle(entry)"
                  />
                  {{ entry.text }} <small>{{ nameOf(entry) }}</small>
                </label>
              }
            </div>
          </fieldset>
        }
      </app-calendar-form>
    </div>
  `,
  styles: `
    fieldset {
      grid-column: 1 / -1;
    }
    .dates {
      max-height: 9rem;
      overflow-y: auto;
    }
    small {
      color: var(--ink-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class CalendarDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  readonly occasion = signal<'new' | 'begun' | 'change'>('change');
  protected readonly isNew = computed(() => this.occasion() === 'new');
  private readonly form = viewChild(CalendarForm);

  /** A new calendar can take over the customer's saved dates of these years. */
  private readonly years = computed(() => {
    const range = this.form()?.range();
    return range?.look && this.session.saves.isNew ? yearsOfSaved(range).join() : undefined;
  });
  private readonly saved = resource({
    params: () => this.years(),
    loader: async ({ params }) => {
      return savedEntries((await loadSavedDays(this.session.shop, params.split(',').map(Number))) ?? []);
    },
  });
  private readonly before = this.session.editor.project().calendar;
  protected readonly dates = computed(() => {
    const range = this.form()?.range();
    const saved = this.saved.hasValue() ? this.saved.value() : [];
    const former = this.isNew() ? undefined : this.before;
    if (!range || !former) return range ? savedFor(range, saved) : [];
    // Only offers dates for new months. The other months already have the dates that the customer wanted, and birthdays
    // are added automatically.
    return savedFor(withYearly(range, former), saved).filter((entry) => !isInRange(former, entry));
  });
  protected readonly leftOut = signal<ReadonlySet<DayEntry>>(new Set());
  protected readonly nameOf = ({ year, month, date }: DayEntry): string => format.format(new Date(year, month, date));

  protected toggle(entry: DayEntry): void {
    this.leftOut.update((out) => new Set(out.has(entry) ? [...out].filter((each) => each !== entry) : [...out, entry]));
  }

  protected addDates(): void {
    const wanted = this.dates().filter((entry) => !this.leftOut().has(entry));
    if (!wanted.length) return;
    this.session.editor.change('calendar_events', ({ calendar, ...project }) => ({
      ...project,
      calendar: calendar && { ...calendar, entries: [...calendar.entries, ...wanted] },
    }));
  }
}

const format = new DateFormat(dateLocale, { day: 'numeric', month: 'long' });

/**
 * Asks for the months and the family of a new calendar. If an existing calendar has already begun, the customer can
 * keep its months or choose others.
 */
export async function openSelectDateModal(session: ProjectSession): Promise<void> {
  const { calendar } = session.editor.project();
  if (calendar && session.saves.isNew) await askForMonths(session, 'new');
  // An ordered calendar stays as it is. The question comes when a copy of it is opened.
  else if (calendar && isPast(calendar.first) && !(await session.saves.wasOrdered))
    await askForMonths(session, 'begun');
  await askForFamily(session);
}

const askForMonths = (session: ProjectSession, occasion: 'new' | 'begun' | 'change'): Promise<unknown> =>
  session.dialog(CalendarDialog, { size: 'sm', keyboard: occasion !== 'new' }, (dialog: CalendarDialog) =>
    dialog.occasion.set(occasion),
  );

/** Lets the customer choose other months for the open calendar. */
export const changeMonths = (session: ProjectSession): Promise<unknown> => askForMonths(session, 'change');
