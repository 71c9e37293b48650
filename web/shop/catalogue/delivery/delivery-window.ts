/** How long a product takes. Numbers may arrive as text. */
export interface DeliveryTimes {
  readonly productionTimeDays: number | string;
  readonly deliveryDays: number | string;
  /** The day until which a product has to be ordered to be there in time; empty where there is no such day. */
  readonly xmas_order_deadline: string;
}

export interface DeliveryWindow {
  readonly from: Date;
  readonly to: Date;
  /** False when it was ordered too late for the day that counts. */
  readonly isInTime: boolean;
}

/** Between which days a product arrives. */
export function deliveryWindow(times: DeliveryTimes, today: Date): DeliveryWindow {
  const [production, delivery] = [Number(times.productionTimeDays), Number(times.deliveryDays)];
  const deadline = times.xmas_order_deadline ? new Date(times.xmas_order_deadline) : null;
  const isLate = !!deadline && addDays(today, production) > deadline;
  // Printed by the deadline, it only has to be delivered.
  const isStillPossible = isLate && deadline > today;
  const start = isStillPossible ? deadline : today;
  const days = workingDays(isStillPossible ? delivery : production + delivery, today);
  const from = addDays(start, days);
  const arrival = from.getDay() === 0 ? addDays(from, 1) : from;
  return { from: arrival, to: addDays(arrival, 1), isInTime: !isLate || isStillPossible };
}

/**
 * When several products arrive: with the latest one, as everything travels together. It may take so many days more than
 * usual.
 */
export function latestWindow(
  times: readonly DeliveryTimes[],
  today: Date,
  furtherDays = 0,
): DeliveryWindow | undefined {
  const windows = times.map((each) => deliveryWindow({ ...each, xmas_order_deadline: '' }, today));
  const [latest] = windows.toSorted((one, other) => other.from.getTime() - one.from.getTime());
  return latest && { ...latest, to: addDays(latest.to, furtherDays) };
}

/** A number of working days as days of the calendar, counted from today. */
function workingDays(count: number, today: Date): number {
  let [days, left] = [0, count];
  while (left > 0) {
    days++;
    if (addDays(today, days).getDay() % 6) left--;
  }
  return days;
}

const addDays = (date: Date, days: number): Date => {
  const moved = new Date(date);
  moved.setDate(moved.getDate() + days);
  return moved;
};
