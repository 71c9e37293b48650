import { effect, inject, Injectable } from '@angular/core';
import { isHoliday, keyOfEntry } from '#web/document/calendar/entries';
import type { DayEntry } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { keepForLater } from './saved-dates';

/**
 * The dates that the customer types, for their calendars to come. Each is kept there as long as it stands in this one, also when
 * it was undone or brought back.
 */
@Injectable()
export class DatesForLater {
  private readonly session = inject(ProjectSession);
  /** The typed dates by their words, and whether the shop keeps them. */
  private readonly typed = new Map<string, { readonly entry: DayEntry; readonly isKept: boolean }>();

  constructor() {
    const { editor, state } = this.session;
    effect(() => {
      // Another project has other dates.
      if (state() !== 'open') this.forget();
      else if (editor.project().calendar) this.follow();
    });
  }

  /** Notes dates that were typed or taken out just now. */
  note(...entries: readonly DayEntry[]): void {
    for (const entry of entries)
      if (entry.text.trim() && !this.typed.has(wordsOf(entry)))
        this.typed.set(wordsOf(entry), { entry, isKept: !this.shown().has(wordsOf(entry)) });
    this.follow();
  }

  /** Leaves the typed dates to whoever keeps them now. */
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
