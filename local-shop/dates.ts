/**
 * Calculates with dates and writes them with padded parts, so that texts of the same form sort by
 * time.
 */
export const dayMs = 86_400_000;

/**
 * Days are exactly 24 hours long, so the local hour can shift when the clocks change in between.
 */
export const daysBefore = (date: Date, days: number): Date => new Date(date.getTime() - days * dayMs);

const two = (value: number) => String(value).padStart(2, '0');

/** "YYYY-MM-DD" in local time. */
export const dayText = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

/** "YYYY-MM-DD HH:mm:ss" in local time. */
export const timeText = (date: Date): string =>
  `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
