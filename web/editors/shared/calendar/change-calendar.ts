/*
 * Replaces the calendar of a project in a fixed order: the customer agrees to lost months, the
 * texts for the new range are loaded, the new entries are worked out, and changeLength makes the
 * change. If the customer declines or the texts don't load, the result is false and the calendar
 * stays as it was.
 */
import { noAnswer } from '#web/core/no-answer';
import { removedHolidays, withHolidays } from '#web/document/calendar/entries';
import { pageCountFor, pagesFollowing } from '#web/document/calendar/follow-months';
import { isSameRange } from '#web/document/calendar/range-choices';
import { withCalendar } from '#web/document/layout/automatic/calendars/calendar-pages';
import { isBlankPage } from '#web/document/pages/own-work';
import type { CalendarRange } from '#web/document/project';
import { changeLength } from '../pages/asked-changes';
import type { ProjectSession } from '../project-session';
import { withYearly } from './event-choices';

/** Changes the months, texts or holidays of the calendar as one step. Returns whether the calendar has them now. */
export async function changeCalendar(session: ProjectSession, calendar: CalendarRange): Promise<boolean> {
  const { editor, months, layouts, context, toasts } = session;
  const former = editor.project().calendar;
  if (former && isSameRange(former, calendar)) return true;
  // Has to come before mayLoseMonths, which reads the pages from the editor.
  editor.settle();
  if (!(await mayLoseMonths(session, calendar))) return false;
  if (!(await months.loadTexts(calendar))) {
    toasts.error(noAnswer());
    return false;
  }
  // Birthdays recur in the new months: one on 7 January 2027 also appears in 2028 if the calendar
  // now reaches that far.
  const dated = former ? withYearly(calendar, former) : calendar;
  // Worked out from the former calendar and its own holidays, because withHolidays would otherwise
  // put back the ones that the customer removed.
  const removed = former?.look && removedHolidays(former, months.holidays(former));
  const next = calendar.look ? withHolidays({ ...dated, removedHolidays: removed }, months.holidays(calendar)) : dated;
  return changeLength(session, 'change_calendar', (project) => withCalendar(project, next, context(), layouts()));
}

/** Asks the customer before a shorter calendar loses months that aren't blank. */
async function mayLoseMonths({ ask, editor, product }: ProjectSession, next: CalendarRange): Promise<boolean> {
  const project = editor.project();
  // Pages beyond the new count are lost. If there are none, every() is true for the empty list and
  // nobody is asked.
  const gone = pagesFollowing(project, next).slice(pageCountFor(project, next, product()));
  if (gone.every(isBlankPage)) return true;
  const answer = await ask({
    title: 'calendar.shorter_title',
    text: 'calendar.shorter_text',
    buttons: [
      { answer: 'keep', text: 'cancel' },
      { answer: 'shorten', text: 'calendar.shorter_ok', isDanger: true },
    ],
  });
  // Any answer other than 'shorten' keeps the months.
  return answer === 'shorten';
}
