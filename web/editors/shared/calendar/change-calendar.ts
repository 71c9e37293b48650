import { withHolidays } from '#web/document/calendar/entries';
import { isSameRange } from '#web/document/calendar/range-choices';
import { withCalendar } from '#web/document/layout/automatic/calendar-pages';
import type { CalendarRange } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Gives the calendar other months, texts or holidays as one step; answers whether it has them now. */
export async function changeCalendar(session: ProjectSession, calendar: CalendarRange): Promise<boolean> {
  const { editor, months, layouts, context, toasts } = session;
  const former = editor.project().calendar;
  if (former && isSameRange(former, calendar)) return true;
  editor.settle();
  if (!(await months.loadTexts(calendar))) {
    toasts.error('web.network_status_message');
    return false;
  }
  const next = calendar.look ? withHolidays(calendar, months.holidays(calendar), former) : calendar;
  editor.change('change_calendar', (project) => withCalendar(project, next, context(), layouts()));
  return true;
}
