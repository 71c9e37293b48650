const lifeSeconds = 599;
const resendSeconds = 120;

export interface CodeClock {
  /** Time until the code from the e-mail expires. */
  readonly secondsLeft: number;
  /** Time until another code can be requested. */
  readonly secondsToWait: number;
}

/**
 * Returns how long a code from an e-mail is valid. Reads the clock instead of counting, because a counter stops while
 * the computer sleeps.
 */
export function codeClock(sentAt: number, now: number): CodeClock {
  const passed = Math.max(0, Math.floor((now - sentAt) / 1000));
  return { secondsLeft: Math.max(0, lifeSeconds - passed), secondsToWait: Math.max(0, resendSeconds - passed) };
}

/** Formats seconds, for example as "9:05". */
export const minutes = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
