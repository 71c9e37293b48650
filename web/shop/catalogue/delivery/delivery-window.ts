import { endOfDay } from '#web/core/today';

/** How long a product takes. Numbers may arrive as text. */
export interface DeliveryTimes {
  readonly productionTimeDays: number | string;
  readonly deliveryDays: number | string;
  /** The day until which a product has to be ordered to arrive in time. Empty if there is no deadline. */
  readonly xmas_order_deadline: string;
}

export interface DeliveryWindow {
  readonly from: Date;
  readonly to: Date;
  /** False if the product was ordered too late for the deadline. */
  readonly isInTime: boolean;
}

/** Returns the days between which a product arrives. */
export function deliveryWindow(times: DeliveryTimes, today: Date): DeliveryWindow {
  const [production, delivery] = [Number(times.productionTimeDays), Number(times.deliveryDays)];
  const deadline = times.xmas_order_deadline ? endOfDay(times.xmas_order_deadline) : null;
  const isLate = !!deadline && addDays(today, production) > deadline;
  // If the product is finished by the deadline, only the delivery time counts.
  const isStillPossible = isLate && deadline > today;
  const start = isStillPossible ? deadline : today;
  const days = workingDays(isStillPossible ? delivery : production + delivery, today);
  const from = addDays(start, days);
  const arrival = from.getDay() === 0 ? addDays(from, 1) : from;
  return { from: arrival, to: addDays(arrival, 1), isInTime: !isLate || isStillPossible };
}

/**
 * Returns when several products arrive. They are sent together, so the latest one decides. `furtherDays` is added to
 * the end.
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

/** Converts working days to calendar days, counted from today. */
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
