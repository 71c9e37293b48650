/*
 * Lets the customer tick, add, rename and remove dates on a working copy, which reaches the
 * project only in done(). After load() has built the list from the calendar, its holidays and the
 * shop's saved dates, the handlers replace the `choices` signal with new arrays. Object identity
 * carries meaning here: `choices` being the same array as `offered` means that nothing was
 * changed, and an entry object that wasn't offered counts as a new date. openEvents() has to
 * settle the editor before the dialog copies the calendar.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import type { CalendarDay } from '#web/api/records/calendar';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { dateLocale } from '#web/core/edition/globals';
import { holdWork } from '#web/core/leaving';
import { noAnswer } from '#web/core/no-answer';
import { columnsOf } from '#web/document/calendar/drawn/family';
import { hidesDates } from '#web/document/calendar/drawn/looks';
import {
  dateOfKey,
  eventColours,
  isHoliday,
  keyOfEntry,
  removedHolidays,
  renamedEntry,
} from '#web/document/calendar/entries';
import { type CalendarChoice, readCalendarChoices, withCurrentSettings } from '#web/document/calendar/range-choices';
import { dateKey } from '#web/document/calendar/texts';
import { getDays } from '#web/document/months';
import type { CalendarRange } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { colourNames } from '../texts/colours/spoken-colours';
import { PrintedField } from '../texts/printed-field';
import { DatesForLater } from './dates-for-later';
import {
  daysFor,
  type EventChoice,
  eventChoices,
  isYearly,
  savedAfter,
  withChoices,
  withNewEntry,
  withOtherHolidays,
  yearsOfSaved,
} from './event-choices';
import { monthsOnPage } from './open-day';
import { loadSavedDays, saveDates, savedEntries } from './saved-dates';

/**
 * Dialog to choose the holidays and dates of the calendar. The calendar changes as one step when the customer is done.
 */
@Component({
  selector: 'app-events-dialog',
  imports: [DialogHeader, Hint, IconButton, Icon, PrintedField, TranslatePipe],
  templateUrl: './events-dialog.html',
  styleUrl: './events-dialog.css',
  host: { '(keydown.escape)': 'escape()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EventsDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  /**
   * Working copy, read once when the dialog is constructed. The project must have a calendar by
   * then. Choosing another country replaces this copy and leaves the project alone until done().
   */
  private readonly calendar = signal<CalendarRange>(this.session.editor.project().calendar!);
  protected readonly countries = signal<readonly CalendarChoice[]>([]);
  protected readonly country = computed(() => this.calendar().holidays);
  protected readonly members = computed(() => columnsOf(this.calendar()));
  protected readonly isHidden = computed(() => hidesDates(this.calendar()));
  /** The dates with which the dialog opened. */
  private offered: readonly EventChoice[] = [];
  /**
   * Shares the array of `offered` from the start, so the dialog doesn't count as changed while it
   * is still loading.
   */
  protected readonly choices = signal(this.offered);
  protected readonly isLoading = signal(true);
  /** Id of the date that is being renamed. */
  protected readonly renamed = signal('');
  protected readonly isAdding = signal(false);
  protected readonly types = Object.keys(eventColours);
  protected readonly type = signal('event');
  protected readonly title = signal('');
  protected readonly isYearly = computed(() => isYearly(this.type()));
  protected readonly colours = signal(Object.values(eventColours));
  protected readonly colourNames = colourNames(this.colours);
  /** Colour of a new date: that of its type, until the customer chooses another one. */
  protected readonly colour = linkedSignal(() => eventColours[this.type()]!);
  /** The first and last possible day of a new date, in the format of the date field. */
  protected readonly days = computed(() => {
    // The last day follows from the length of the last month: a range that ends in April ends on
    // the 30th.
    const { first, last } = this.calendar();
    return { first: dateKey(first, 1), last: dateKey(last, getDays(last)) };
  });
  /** New dates start in the month on the open page. */
  protected readonly firstDay = dateKey(monthsOnPage(this.session)[0] ?? this.calendar().first, 1);
  /** The saved dates as the shop has them. If they couldn't be loaded, this is undefined, and they aren't changed. */
  private stored?: readonly CalendarDay[];

  /** The text field for the title or the new name of a date. */
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // Every toggle makes a new array, so ticking a date and unticking it again still counts as
    // work.
    holdWork('dates', () => this.choices() !== this.offered || (this.isAdding() && !!this.title()));
    // Runs again when the query finds another input, so a field that has just appeared gets the
    // focus.
    effect(() => this.field()?.nativeElement.focus());
    // The flag is also cleared when loading fails, as otherwise the dialog would stay in its
    // loading state.
    void this.load().finally(() => this.isLoading.set(false));
  }

  private async load(): Promise<void> {
    const { shop, months } = this.session;
    const calendar = this.calendar();
    // Started before the first await, so that it runs alongside the request for the countries.
    const saved = loadSavedDays(shop, yearsOfSaved(calendar));
    const [reply, stored] = await Promise.all([shop.getCountryHolidayByLanguage(), saved]);
    // Without a reply the list of countries stays empty, but the dates below are still offered.
    if (reply.success) this.countries.set(withCurrentSettings(calendar, readCalendarChoices(reply.data)).holidays);
    // Kept undefined after a failure, because done() must tell "not loaded" from "nothing saved".
    // The empty list two lines below only serves the display.
    this.stored = stored;
    this.offered = eventChoices(calendar, months.holidays(calendar), savedEntries(stored ?? []));
    this.choices.set(this.offered);
  }

  /** Closes the form for a new date, or the dialog if nothing was changed. */
  protected escape(): void {
    // With changed choices and no open form, Escape does nothing, so a stray key press can't
    // discard them.
    if (this.isAdding()) this.isAdding.set(false);
    else if (this.choices() === this.offered) this.modal.dismiss();
  }

  /**
   * Switches the holidays to another country. The new calendar and choices are set only after its
   * texts have loaded, so a failure leaves the former country and its dates in place.
   */
  protected async chooseCountry(holidays: string): Promise<void> {
    const { months, toasts } = this.session;
    // Applies the ticks made so far and compares them with the former country's holidays. This has
    // to happen before the switch, while those holidays still belong to the calendar.
    const former = withChoices(this.calendar(), this.choices());
    const removed = removedHolidays(former, months.holidays(former));
    const calendar = { ...this.calendar(), holidays, removedHolidays: removed };
    this.isLoading.set(true);
    const isThere = await months.loadTexts(calendar).finally(() => this.isLoading.set(false));
    if (!isThere) return toasts.error(noAnswer());
    this.calendar.set(calendar);
    // Starts from the choices as they are after the wait, not from those at the time of the click.
    this.choices.update((choices) => withOtherHolidays(choices, calendar, months.holidays(calendar)));
  }

  protected readonly isHoliday = ({ entry }: EventChoice): boolean => isHoliday(entry);
  /**
   * Months count from 0, as the Date constructor expects: month 0 with date 6 is 6 January.
   */
  protected readonly dateOf = ({ entry: { year, month, date } }: EventChoice): string =>
    format.format(new Date(year, month, date));
  /**
   * Gives an empty text for a date without a member, or with one who has no column in this
   * calendar.
   */
  protected ownerOf({ entry }: EventChoice): string {
    const owner = this.members().find(({ id }) => id === entry.member);
    return owner ? ` · ${owner.name}` : '';
  }
  /**
   * A missing or unknown type is shown as an event, so the key has a known ending. A type
   * "holiday" gives "holiday" without the prefix, while an unknown one gives "type_event".
   */
  protected readonly typeOf = ({ entry: { type = 'event' } }: EventChoice): string =>
    `lite.editor_calendar_events_picker.${type === 'holiday' ? type : `type_${this.types.includes(type) ? type : 'event'}`}`;

  /**
   * Copies the choice but keeps its entry object. done() compares entries by identity, so ticking
   * an offered date doesn't turn it into a new one.
   */
  protected toggle({ id }: EventChoice): void {
    this.choices.update((choices) =>
      choices.map((choice) => (choice.id === id ? { ...choice, isChosen: !choice.isChosen } : choice)),
    );
  }

  /**
   * Takes the date off the list, whereas toggle() leaves it there unticked.
   */
  protected remove({ id }: EventChoice): void {
    this.choices.update((choices) => choices.filter((choice) => choice.id !== id));
  }

  protected rename({ id }: EventChoice, words: string): void {
    // Ignores a second call for the same field, since the first one has already cleared the id.
    if (this.renamed() !== id) return;
    this.renamed.set('');
    const text = words.trim();
    // A blank name ends the renaming and keeps the old name.
    if (!text) return;
    this.choices.update((choices) =>
      choices.map((choice) => (choice.id === id ? { ...choice, entry: renamedEntry(choice.entry, text) } : choice)),
    );
  }

  /** Resets the form, so that a new date doesn't take over the type of the previous one. */
  protected begin(): void {
    this.title.set('');
    this.type.set('event');
    // Needed besides the type: a linked signal starts afresh only when its source changes. If the
    // type was "event" already, the colour picked for the previous date would remain.
    this.colour.set(eventColours['event']!);
    this.isAdding.set(true);
  }

  /**
   * Adds what the form holds. If the date can't be read, daysFor() finds no day or the title is
   * blank, nothing is added and the form stays open.
   */
  protected add(date: string, shortLabel: string, member = ''): void {
    const day = dateOfKey(date);
    const type = this.type();
    const days = day ? daysFor(type, day, this.calendar()) : [];
    if (!days.length || !this.title().trim()) return;
    const entry = {
      text: this.title(),
      color: this.colour(),
      type,
      shortLabel: shortLabel.trim() || undefined,
      member: member || undefined,
    };
    // One form can yield several days, and each step gets the list that the previous one returned.
    // The form's values are spread last, so they win over fields of the same name in the day.
    this.choices.update((choices) => days.reduce((all, each) => withNewEntry(all, { ...each, ...entry }), choices));
    this.isAdding.set(false);
    const added = this.choices().findIndex((choice) => keyOfEntry(choice.entry) === keyOfEntry(days[0]!));
    // Waits until Angular has rendered the new item. The index fits only if the list has one item
    // per choice in the same order; if there is no such item, nothing scrolls.
    setTimeout(() => document.querySelectorAll('app-events-dialog li')[added]?.scrollIntoView({ block: 'nearest' }));
  }

  /**
   * Changes the calendar and closes the dialog first, then saves to the shop, so the customer
   * doesn't wait for the reply.
   */
  protected async done(): Promise<void> {
    const { editor, shop, toasts } = this.session;
    const [calendar, choices, stored] = [this.calendar(), this.choices(), this.stored];
    const later = this.session.get(DatesForLater);
    // Dates that were unticked stay saved, so that they are offered again.
    later.forget();
    editor.change('calendar_events', (project) => ({ ...project, calendar: withChoices(calendar, choices) }));
    this.modal.close();
    // The calendar has its dates by now; only the shop's list is left as it is.
    if (!stored) return;
    const isSaved = await saveDates(shop, stored, savedAfter(savedEntries(stored), calendar, choices));
    if (!isSaved) return toasts.error(noAnswer());
    const before = new Set(this.offered.map(({ entry }) => entry));
    // Notes the ticked dates whose entry wasn't offered at the start. If A and B were offered, A
    // was unticked and C was added, only C is noted. After a failed save, this isn't reached.
    later.note(...choices.flatMap(({ entry, isChosen }) => (isChosen && !before.has(entry) ? entry : [])));
  }
}

const format = new DateFormat(dateLocale, {
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});

export async function openEvents(session: ProjectSession): Promise<void> {
  session.editor.settle();
  // The keyboard option turns off the modal's own handling of Escape, which would close it despite
  // changes. The dialog's escape() decides instead.
  await session.dialog(EventsDialog, { scrollable: true, keyboard: false });
}
