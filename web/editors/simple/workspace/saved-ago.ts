import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { AppGlobals } from '#web/core/edition/globals';
import type { ProjectSession } from '#web/editors/shared/project-session';

const MINUTE_MS = 60_000;
const units = [
  ['day', 1440],
  ['hour', 60],
  ['minute', 1],
] as const;

/** "Vor 2 Min.", for what lies at least a minute back. */
function ago(since: number, now: number, language: string): string | undefined {
  const minutes = Math.floor((now - since) / MINUTE_MS);
  const unit = units.find(([, length]) => minutes >= length);
  if (!unit) return undefined;
  const format = new Intl.RelativeTimeFormat(language, { style: 'short' });
  return format.format(-Math.floor(minutes / unit[1]), unit[0]);
}

/**
 * Whether a project is safe, and since when, as a key and its value: from the first change on it isn't. Nothing while it is
 * as it was opened.
 */
export function savedWords(session: Pick<ProjectSession, 'saves' | 'unsaved'> | undefined, now: number) {
  const savedAt = session?.saves.savedAt();
  if (session?.unsaved() || (!savedAt && session?.saves.isNew)) return { text: 'lite.editor_workspace.saved_not' };
  if (!savedAt) return undefined;
  const time = ago(savedAt, now, AppGlobals.lang);
  return { text: `lite.editor_workspace.${time ? 'saved_ago' : 'saved_now'}`, ago: time };
}

/** The time, as often as a label in minutes needs it. */
export function everyMinute(): Signal<number> {
  const now = signal(Date.now());
  const timer = setInterval(() => now.set(Date.now()), MINUTE_MS);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now;
}
