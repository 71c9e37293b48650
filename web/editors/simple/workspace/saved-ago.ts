import { DestroyRef, inject, type Signal, signal } from '@angular/core';

const MINUTE_MS = 60_000;
const units = [
  ['day', 1440],
  ['hour', 60],
  ['minute', 1],
] as const;

/** "Vor 2 Min.", for what lies at least a minute back. */
export function ago(since: number, now: number, language: string): string | undefined {
  const minutes = Math.floor((now - since) / MINUTE_MS);
  const unit = units.find(([, length]) => minutes >= length);
  if (!unit) return undefined;
  const format = new Intl.RelativeTimeFormat(language, { style: 'short' });
  return format.format(-Math.floor(minutes / unit[1]), unit[0]);
}

/** The time, as often as a label in minutes needs it. */
export function everyMinute(): Signal<number> {
  const now = signal(Date.now());
  const timer = setInterval(() => now.set(Date.now()), MINUTE_MS);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now;
}
