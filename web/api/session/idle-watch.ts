/** How long a session lasts without any activity. */
const sessionLifeMs = 365 * 24 * 60 * 60 * 1000;

/** The time of the last activity is stored at most this often. */
const stampEveryMs = 30_000;

export type Activity = 'session-over' | 'stamp' | 'nothing';

/**
 * What an action of the customer means, given the time of the last one. Comparing times also works after the computer
 * slept, and for periods that are too long for a timer. An unreadable time counts as now.
 */
export function activityAt(now: number, lastActivity: string | null): Activity {
  const idleMs = now - Date.parse(lastActivity ?? '');
  if (idleMs > sessionLifeMs) return 'session-over';
  return idleMs >= 0 && idleMs < stampEveryMs ? 'nothing' : 'stamp';
}

const moves = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'focus'];

/** Calls `onActivity` whenever the customer does something or returns to the window. */
export function watchActivity(onActivity: () => void, until: AbortSignal): void {
  for (const move of moves) addEventListener(move, onActivity, { capture: true, passive: true, signal: until });
}
