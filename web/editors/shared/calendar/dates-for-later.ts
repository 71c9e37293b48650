import { effect, inject, Injectable } from '@angular/core';
import { isHoliday, keyOfEntry } from '#web/document/calendar/entries';
import type { DayEntry } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { keepForLater } from './saved-dates';

/**
 * Saves the dates that the customer types for future calendars. A date stays saved as long as it is in this calendar,
 * also after undo and redo.
 */
@Injectable()
export class DatesForLater {
  private readonly session = inject(ProjectSession);
  /** The typed dates by day and text, and whether the shop has saved them. */
  private readonly typed = new Map<string, { readonly entry: DayEntry; readonly isKept: boolean }>();

  constructor() {
    const { editor, state } = this.session;
    effect(() => {
      // Another project has other dates.
      if (state() !== 'open') this.forget();
      else if (editor.project().calendar) this.follow();
    });
  }

  /** Registers dates that were just typed or removed. */
  note(...entries: readonly DayEntry[]): void {
    for (const entry of entries)
      if (entry.text.trim() && !this.typed.has(wordsOf(entry)))
        this.typed.set(wordsOf(entry), { entry, isKept: !this.shown().has(wordsOf(entry)) });
    this.follow();
  }

  /** Stops tracking the typed dates. The shop keeps them as they are. */
  forget(): void {
    this.typed.clear();
  }

  private follow(): void {
    const shown = this.shown();
    for (const [words, { entry, isKept }] of this.typed) {
      if (shown.has(words) === isKept) continue;
      this.typed.set(words, { entry, isKept: !isKept });
      void keepForLater(this.session.shop, entry, !isKept);
    }
  }

  private shown(): ReadonlySet<string> {
    const { entries = [] } = this.session.editor.project().calendar ?? {};
    return new Set(entries.filter((entry) => !isHoliday(entry)).map(wordsOf));
  }
}

const wordsOf = (entry: DayEntry): string => `${keyOfEntry(entry)} ${entry.text.trim()}`;
