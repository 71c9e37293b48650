/*
 * Shows and edits the customer's entries on one day of the calendar. What the panel displays is
 * derived from the editor's project and the open day, and typing, adding and removing go through
 * change(), which rewrites the day's own entries in the project. begin() has to run before the
 * typing in a field and done() after it, because they hold the undo group and the former text.
 * Finished texts are also reported to DatesForLater, after the calendar has changed.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { IconButton } from '#web/core/controls/icon-button';
import { dateLocale } from '#web/core/edition/globals';
import { asHeading } from '#web/core/language/as-heading';
import { crowdedEntries } from '#web/document/calendar/drawn/crowded-days';
import { columnsOf } from '#web/document/calendar/drawn/family';
import { hidesDates, isPlanner } from '#web/document/calendar/drawn/looks';
import {
  type CalendarDate,
  eventColours,
  isHoliday,
  keyOfEntry,
  ownEntriesOn,
  renamedEntry,
  withOwnEntries,
} from '#web/document/calendar/entries';
import { getDays } from '#web/document/months';
import type { CalendarRange, DayEntry } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { PrintedField } from '../texts/printed-field';
import { DatesForLater } from './dates-for-later';
import { monthsOnPage, placeOfDay } from './open-day';

/** Panel beside the page with the entries of a day. The page changes while the customer types. */
@Component({
  selector: 'app-day-entries',
  imports: [IconButton, PrintedField, TranslatePipe],
  templateUrl: './day-entries.html',
  styleUrl: './day-entries.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayEntries {
  private readonly session = inject(ProjectSession);
  private readonly later = this.session.get(DatesForLater);
  /** The open day. The panel is closed without one. */
  readonly day = model.required<CalendarDate | undefined>();
  readonly styleWanted = output();

  private readonly calendar = computed(() => this.session.editor.project().calendar);
  protected readonly members = computed(() => (this.calendar() ? columnsOf(this.calendar()!) : []));
  /** The days of every month on the page. */
  protected readonly days = computed(() =>
    monthsOnPage(this.session).flatMap((month) =>
      Array.from({ length: getDays(month) }, (_, index): CalendarDate => ({ ...month, date: index + 1 })),
    ),
  );
  /**
   * The positions in this list are the indexes that type(), done() and remove() receive. change()
   * builds its list with the same call, so the positions match.
   */
  protected readonly entries = computed(() => {
    const [calendar, day] = [this.calendar(), this.day()];
    return calendar && day ? ownEntriesOn(calendar, day) : [];
  });
  protected readonly holidays = computed(() => {
    const day = this.day();
    if (!day) return '';
    // The key holds only the date, so holidays show for whichever family member is chosen.
    const there = this.calendar()?.entries.filter((entry) => isHoliday(entry) && keyOfEntry(entry) === keyOfEntry(day));
    return there?.map(({ text }) => text).join(', ') ?? '';
  });
  /** Message if some of the day's entries aren't printed, or are too small to read. */
  protected readonly room = computed(() => {
    const { context, editor } = this.session;
    const [project, day] = [editor.project(), this.day()];
    const { calendar } = project;
    if (!calendar || !day || this.isHidden()) return undefined;
    const isThere = (entry: DayEntry) => keyOfEntry(entry) === keyOfEntry(day);
    // Entries that don't fit count before those that are too small. With four entries on the day
    // and one of them left out, the message gets d = 4 and m = 3. If all of them fit but one is
    // too small, it is 'too_small'.
    const crowded = crowdedEntries(project, context()).filter(({ entry }) => isThere(entry));
    const missing = crowded.filter(({ isSmall }) => !isSmall).length;
    // Counts every entry of the date, including holidays and those of all family members, unlike
    // entries().
    const all = calendar.entries.filter(isThere).length;
    if (missing) return { text: 'room_for', d: all, m: all - missing };
    return crowded.length ? { text: 'too_small' } : undefined;
  });
  /** A frame around the day on the page, in pixels. */
  protected readonly frame = computed(() => {
    const [day, page, box] = [this.day(), this.session.editor.page(), this.session.view.stage()?.pageBox()];
    const place = day && placeOfDay(this.session, day);
    if (!place || !page || !box) return undefined;
    // Converts page units to pixels. A page 30 wide that is shown 600 pixels wide has a scale of
    // 20, so a day at left 5 starts 100 pixels from the page's left edge.
    const scale = box.width / page.width;
    return {
      left: box.left + place.left * scale,
      top: box.top + place.top * scale,
      width: place.width * scale,
      height: place.height * scale,
    };
  });
  protected readonly isHidden = computed(() => !!this.calendar() && hidesDates(this.calendar()!));
  protected readonly canBeStyled = computed(() => !!this.calendar() && !isPlanner(this.calendar()!));
  /** Groups the typing in one field into one undo step. */
  private undoGroup = {};
  /** The entry in the field before the customer typed. */
  private former?: DayEntry;

  constructor() {
    // Another page has other months, so the open day has to change.
    effect(() => {
      const [day, days] = [this.day(), this.days()];
      // Moves to the first day of the page and keeps the family member. If the page has no months,
      // days[0] is undefined and the panel closes. The new day is in the list, so the next run of
      // the effect changes nothing.
      if (day && !days.some((each) => keyOfEntry(each) === keyOfEntry(day)))
        this.day.set(days[0] && { ...days[0], member: day.member });
    });
  }

  protected readonly nameOf = ({ year, month, date }: CalendarDate): string =>
    asHeading(format.format(new Date(year, month, date)));
  protected readonly isOpen = (day: CalendarDate): boolean =>
    !!this.day() && keyOfEntry(day) === keyOfEntry(this.day()!);

  protected choose(index: number): void {
    // The listed days have no member, so the current one has to be carried over.
    this.day.set({ ...this.days()[index]!, member: this.day()?.member });
  }
  protected chooseMember(id: string): void {
    // An empty id means no member and is stored as undefined.
    this.day.set({ ...this.day()!, member: id || undefined });
  }

  protected begin(entry?: DayEntry): void {
    // The editor gets this object with each change. A new one separates the coming typing from the
    // undo step before it.
    this.undoGroup = {};
    this.former = entry;
  }

  protected type(index: number, text: string): void {
    // An emptied entry stays in the list while the customer types, so the positions of the others
    // don't shift. done() removes it later.
    this.change((entries) => entries.map((entry, place) => (place === index ? renamedEntry(entry, text) : entry)));
  }

  /** Removes the entry if its text was deleted. */
  protected done(index: number): void {
    const entry = this.entries()[index];
    // Passes the entry from before the typing, because DatesForLater ignores blank texts and has
    // to know which saved date to drop.
    if (entry && !entry.text.trim()) return this.remove(index, this.former);
    // After a change from 'Oma' to 'Oma 70', both are reported: the new text is in the calendar
    // and gets saved, the old one is no longer there and is dropped.
    if (entry && entry.text !== this.former?.text) this.later.note(entry, ...(this.former ? [this.former] : []));
    this.former = entry;
  }

  /** Removes an entry, also from the dates that are saved for future calendars. */
  protected remove(index: number, stored: DayEntry | undefined = this.entries()[index]): void {
    this.change((entries) => entries.filter((_, place) => place !== index));
    // Has to follow the change, because note() looks at the calendar: a date that is still there
    // would be saved instead of dropped. The default value of stored is read before the entry
    // goes.
    if (stored) this.later.note(stored);
  }

  /** Adds an entry, also when the customer leaves the field without confirming it. */
  protected add(field: HTMLInputElement): void {
    const text = field.value.trim();
    const day = this.day();
    // Emptied before anything else, so a second call for the same text, such as on leaving the
    // field after confirming, adds nothing.
    field.value = '';
    if (!text || !day) return;
    this.undoGroup = {};
    const { year, month, date, member } = day;
    const entry: DayEntry = { year, month, date, member, text, color: eventColours['event']!, type: 'event' };
    this.change((entries) => [...entries, entry]);
    // Comes after the change, so that note() finds the entry in the calendar and saves it.
    this.later.note(entry);
  }

  private change(next: (entries: readonly DayEntry[]) => readonly DayEntry[]): void {
    const day = this.day();
    if (!day) return;
    // Reads the entries from the project that the editor passes in, and replaces only those of
    // this day and member.
    const changed = (calendar: CalendarRange) => withOwnEntries(calendar, day, next(ownEntriesOn(calendar, day)));
    this.session.editor.change(
      'calendar_entries',
      (project) => (project.calendar ? { ...project, calendar: changed(project.calendar) } : project),
      this.undoGroup,
    );
  }
}

const format = new DateFormat(dateLocale, { weekday: 'long', day: 'numeric', month: 'long' });
