import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { AppGlobals } from '#web/core/edition/globals';
import type { ProjectSession } from '#web/editors/shared/project-session';

const MINUTE_MS = 60_000;
const units = [
  ['day', 1440],
  ['hour', 60],
  ['minute', 1],
] as const;

/** "2 min. ago", or undefined for less than a minute. */
function ago(since: number, now: number, language: string): string | undefined {
  const minutes = Math.floor((now - since) / MINUTE_MS);
  const unit = units.find(([, length]) => minutes >= length);
  if (!unit) return undefined;
  const format = new Intl.RelativeTimeFormat(language, { style: 'short' });
  return format.format(-Math.floor(minutes / unit[1]), unit[0]);
}

/**
 * Returns the text key that says whether the project is saved, and for how long. Returns undefined for a project that
 * hasn't changed since it was opened.
 */
export function savedStatus(session: Pick<ProjectSession, 'saves' | 'unsaved'> | undefined, now: number) {
  const savedAt = session?.saves.savedAt();
  if (session?.unsaved() || (!savedAt && session?.saves.isNew)) return { text: 'lite.editor_workspace.saved_not' };
  if (!savedAt) return undefined;
  const time = ago(savedAt, now, AppGlobals.lang);
  return { text: `lite.editor_workspace.${time ? 'saved_ago' : 'saved_now'}`, ago: time };
}

/** The current time, updated once a minute. */
export function everyMinute(): Signal<number> {
  const now = signal(Date.now());
  const timer = setInterval(() => now.set(Date.now()), MINUTE_MS);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now;
}
