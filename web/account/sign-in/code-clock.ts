const lifeSeconds = 599;
const resendSeconds = 120;

export interface CodeClock {
  /** Until the mailed code no longer holds. */
  readonly secondsLeft: number;
  /** Until another one may be asked for. */
  readonly secondsToWait: number;
}

/** How long a mailed code still holds. Reads the clock instead of counting, so that a sleeping computer is no longer right. */
export function codeClock(sentAt: number, now: number): CodeClock {
  const passed = Math.max(0, Math.floor((now - sentAt) / 1000));
  return { secondsLeft: Math.max(0, lifeSeconds - passed), secondsToWait: Math.max(0, resendSeconds - passed) };
}

/** "9:05" */
export const minutes = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
