import { byName, flag, listOf, maybe, record, text } from '../fields';

/** The customer's own entries of one day. */
export const calendarDay = record({
  /** "YYYY". */
  year: text,
  /** "MM". */
  month: text,
  /** "DD". */
  date: text,
  eventsData: listOf(
    record({
      text: text,
      /** Hex colour with "#". */
      color: text,
      type: maybe(text),
      enabled: maybe(flag),
    }),
  ),
});
export type CalendarDay = typeof calendarDay.value;

/** Texts by language code in upper case. */
export const calendarTexts = byName(
  listOf(
    record({
      code: text,
      title: text,
    }),
  ),
);
export type CalendarTexts = typeof calendarTexts.value;
