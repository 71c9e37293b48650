import type { CalendarDate } from '#web/document/calendar/entries';
import { gridMonths, isSameMonth } from '#web/document/months';
import type { Box, Month, PageObject, Point } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** The months on the open page. */
export function monthsOnPage({ editor }: ProjectSession): readonly Month[] {
  const months = gridMonths(editor.project());
  return (editor.page()?.objects ?? []).flatMap(({ elementId }) => months.get(elementId) ?? []);
}

/**
 * The day that was clicked in a month that shows dates. A click beside the days opens the first day, because the
 * customer probably wants to edit the month's dates.
 */
export function clickedDay(
  { editor, months }: ProjectSession,
  object: PageObject,
  place: Point,
): CalendarDate | undefined {
  const project = editor.project();
  const month = gridMonths(project).get(object.elementId);
  if (!month || !project.calendar?.look || object.elementType !== 'calendar-grid') return undefined;
  const at = { x: place.x - object.left, y: place.y - object.top };
  const { day = 1, member } = months.dayAt(object, month, project.calendar, at) ?? {};
  return { ...month, date: day, member };
}

/** The area of a day on the open page, in centimetres. Undefined if the month doesn't know where its days are. */
export function placeOfDay({ editor, months }: ProjectSession, day: CalendarDate): Box | undefined {
  const project = editor.project();
  const { calendar } = project;
  const shown = gridMonths(project);
  for (const grid of editor.page()?.objects ?? []) {
    const month = shown.get(grid.elementId);
    if (grid.elementType !== 'calendar-grid' || !calendar || !month || !isSameMonth(month, day)) continue;
    const places = months.dayPlaces(grid, month, calendar).filter((place) => place.day === day.date);
    const place = places.find(({ member }) => member === day.member) ?? places[0];
    return place && { ...place, left: grid.left + place.left, top: grid.top + place.top };
  }
  return undefined;
}
