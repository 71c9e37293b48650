/*
 * Offers the calendar's first month, last month, language and holidays as select fields and keeps
 * the customer's picks in a local draft until apply() hands them to changeCalendar. The draft
 * remembers the calendar object it was made from. range() returns the draft while that object is
 * still the current calendar and the calendar itself otherwise, and the fields, the button state
 * and apply() all read it. The options come from the shop through load(), so no field appears
 * before they have arrived.
 */
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  resource,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { reloadWhenBack } from '#web/api/mend-when-back';
import { dateLocale } from '#web/core/edition/globals';
import { asHeading } from '#web/core/language/as-heading';
import { withCurrent } from '#web/core/with-own';
import {
  type CalendarChoices,
  isSameChoice,
  isSameRange,
  lastMonthFor,
  lastMonths,
  readCalendarChoices,
  withCurrentSettings,
} from '#web/document/calendar/range-choices';
import { diff_months, isSameMonth } from '#web/document/months';
import type { CalendarRange, Month } from '#web/document/project';
import { LoadingNotice } from '../loading-notice';
import { ProjectSession } from '../project-session';
import { changeCalendar } from './change-calendar';

/** Form for the months, language and holidays of the open calendar. Nothing changes until the button is pressed. */
@Component({
  selector: 'app-calendar-form',
  imports: [LoadingNotice, TranslatePipe],
  template: `
    @for (field of fields(); track field.text) {
      <label class="form-label d-block mb-3">
        {{ field.text | translate }}
        <select class="form-select mt-1" (change)="field.choose($any($event.target).selectedIndex)">
          @for (entry of field.entries; track $index) {
            <option [selected]="$index === field.chosen">{{ entry }}</option>
          }
        </select>
      </label>
    }
    @if (!choices.value()) {
      <app-awaited class="mb-3" [of]="choices" />
    }
    <ng-content />
    @if (button(); as text) {
      <button type="button" class="btn btn-primary apply" [attr.aria-disabled]="!mayApply()" (click)="apply()">
        {{ text | translate }}
      </button>
    }
  `,
  styles: `
    /* Side by side in a dialog, so that its buttons stay in view in a low window. */
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(12rem, 1fr));
      column-gap: 1rem;
    }
    app-awaited,
    .apply {
      grid-column: 1 / -1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarForm {
  private readonly session = inject(ProjectSession);
  /** Text key of the button. Without a button, the surrounding dialog applies the choice. */
  readonly button = input('');
  /** The button can be pressed without a change. */
  readonly isQuestion = input(false, { transform: booleanAttribute });
  /** Starts with the months that a new calendar would have now. */
  readonly proposesNew = input(false, { transform: booleanAttribute });
  readonly applied = output();

  /**
   * The resource has no params, so a change in the signals that load() reads doesn't fetch the
   * choices again.
   */
  protected readonly choices = reloadWhenBack(resource({ loader: () => this.load() }));
  private readonly stored = computed(() => this.session.editor.project().calendar);
  /** The customer's choice since the calendar last changed. */
  private readonly chosen = signal<{ readonly of?: CalendarRange; readonly range: CalendarRange } | undefined>(
    undefined,
  );
  /** The chosen months, or those of the calendar if nothing was chosen. */
  readonly range = computed(() => {
    const [chosen, stored] = [this.chosen(), this.stored()];
    // Compares by identity. As soon as the project holds another calendar object, the draft no
    // longer counts. It carries a copy of all calendar fields, entries included, so applying an
    // outdated draft would bring back old entries.
    return chosen && chosen.of === stored ? chosen.range : stored;
  });
  private readonly isBusy = signal(false);

  protected readonly fields = computed(() => {
    const [choices, range] = [this.choices.value(), this.range()];
    if (!choices || !range) return [];
    const { first, last, language } = range;
    const product = this.session.product();
    // Takes the stored calendar rather than the draft, so these three lists don't change with each
    // pick.
    const { firstMonths: firsts, languages, holidays } = withCurrentSettings(this.stored() ?? range, choices);
    // This list does depend on the draft: another first month gives other possible last months.
    const lasts = withCurrent(lastMonths(first, product), last, isSameMonth);
    return [
      {
        text: 'calendar.start_date',
        entries: firsts.map(monthName),
        chosen: firsts.findIndex((month) => isSameMonth(month, first)),
        // The position in the select is also the position in the array behind it, so both have to
        // come from the same list. The first month goes through begin(), because the last month
        // has to move with it.
        choose: (index: number) => this.begin(firsts[index]!),
      },
      {
        text: 'calendar.end_date',
        entries: lasts.map(monthName),
        chosen: lasts.findIndex((month) => isSameMonth(month, last)),
        choose: (index: number) => this.choose({ last: lasts[index]! }),
      },
      {
        text: 'calendar.grid_language',
        entries: languages.map(({ name }) => name),
        chosen: languages.findIndex((each) => isSameChoice(each, { code: language })),
        choose: (index: number) => this.choose({ language: languages[index]!.code }),
      },
      {
        text: 'calendar.holidays',
        entries: holidays.map(({ name }) => name),
        chosen: holidays.findIndex((each) => isSameChoice(each, { code: range.holidays })),
        choose: (index: number) => this.choose({ holidays: holidays[index]!.code }),
      },
    ];
  });

  protected readonly mayApply = computed(() => {
    const [range, stored] = [this.range(), this.stored()];
    if (!range || this.isBusy() || this.choices.isLoading()) return false;
    // Where the form asks a question, leaving the months as they are is a valid answer. Elsewhere
    // the range has to differ from the calendar.
    return this.isQuestion() || !stored || !isSameRange(range, stored);
  });

  private async load(): Promise<CalendarChoices | undefined> {
    const reply = await this.session.shop.getCountryHolidayByLanguage();
    // A failed reply becomes undefined instead of an error. The fields then stay hidden and the
    // template keeps showing the notice.
    if (!reply.success) return undefined;
    const choices = readCalendarChoices(reply.data);
    if (this.proposesNew()) this.begin(choices.defaultFirst);
    return choices;
  }

  private begin(first: Month): void {
    const range = this.range();
    // The length is taken from the range before the change, so a calendar that starts later also
    // ends later instead of getting shorter.
    const length = range && diff_months(range.first, range.last);
    // Both months are set in one step, so no range in between can end before it starts.
    this.choose({ first, last: lastMonthFor(first, this.session.product(), length) });
  }

  private choose(change: Partial<CalendarRange>): void {
    const range = this.range();
    // Builds on range(), so picks add up: a new language stays when the holidays are chosen next.
    // If the calendar was replaced meanwhile, the draft starts again from the new one.
    if (range) this.chosen.set({ of: this.stored(), range: { ...range, ...change } });
  }

  /** Applies the choice. Returns whether the calendar matches it now. */
  async apply(): Promise<boolean> {
    const range = this.range();
    // Without a calendar there is nothing to apply, which counts as success but doesn't emit
    // applied.
    if (!range) return true;
    this.isBusy.set(true);
    // The form is released even if the change throws.
    const isDone = await changeCalendar(this.session, range).finally(() => this.isBusy.set(false));
    // The draft stays after a refusal or a failed load, so the customer's picks are still in the
    // fields.
    if (!isDone) return false;
    // After an undo, the form has to show the calendar's actual months.
    this.chosen.set(undefined);
    this.applied.emit();
    return true;
  }
}

const format = new DateFormat(dateLocale, { month: 'long', year: 'numeric' });
/**
 * Months count from 0, so year 2027 with month 0 gives January 2027.
 */
const monthName = ({ year, month }: Month): string => asHeading(format.format(new Date(year, month, 1)));
