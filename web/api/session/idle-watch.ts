/** How long a session lasts without anybody touching the program. */
const sessionLifeMs = 365 * 24 * 60 * 60 * 1000;

/** A stamp is renewed at most this often. */
const stampEveryMs = 30_000;

export type Activity = 'session-over' | 'stamp' | 'nothing';

/**
 * What the customer's next move means, by the time of the last one. Comparing times holds over a sleep of the computer
 * and for spans that no timer can measure. A time that can't be read counts as now.
 */
export function activityAt(now: number, lastActivity: string | null): Activity {
  const idleMs = now - Date.parse(lastActivity ?? '');
  if (idleMs > sessionLifeMs) return 'session-over';
  return idleMs >= 0 && idleMs < stampEveryMs ? 'nothing' : 'stamp';
}

const moves = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'focus'];

/** Calls back whenever the customer does something, and when they come back to the window. */
export function watchActivity(onActivity: () => void, until: AbortSignal): void {
  for (const move of moves) addEventListener(move, onActivity, { capture: true, passive: true, signal: until });
}
