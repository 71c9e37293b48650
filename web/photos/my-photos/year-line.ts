/*
 * Adds up the groups of a timeline by year and draws one button per year. The number of photos
 * serves as `flex-grow` on top of a fixed basis, so even a year with few photos keeps a readable
 * height.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { GridGroup } from '../library/photo-grid';

/** The years of a timeline next to the list. The height of each year reflects its share of the photos. */
@Component({
  selector: 'app-year-line',
  template: `
    @for (year of years(); track year.name) {
      <button
        type="button"
        [style.flex-grow]="year.count"
        [attr.aria-current]="year.name === current()?.slice(0, 4)"
        [title]="year.name + ': ' + year.count"
        (click)="chosen.emit(year.first)"
      >
        {{ year.name }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    button {
      flex: 1 0 1.5rem;
      display: flex;
      justify-content: flex-end;
      align-items: flex-start;
      padding: 0 0.5rem 0 0;
      border: 0;
      background: none;
      color: var(--ink-2);
      font-size: 0.6875rem;
      font-stretch: var(--narrow);
      line-height: 1;
    }
    button:hover {
      color: var(--ink);
      text-decoration: underline;
    }
    [aria-current='true'] {
      color: var(--ink);
      font-weight: 700;
    }
  `,
  host: { class: 'num', role: 'navigation' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class YearLine {
  readonly days = input.required<readonly GridGroup[]>();
  /**
   * Only the first four characters are compared with the years. Without a value, no year is
   * marked.
   */
  readonly current = input<string | undefined>();
  /** Emits the first listed day of the chosen year. */
  readonly chosen = output<string>();
  protected readonly years = computed(() => {
    // A `Map` keeps the order of insertion, so the years appear in the order of the days.
    const years = new Map<string, { name: string; count: number; first: string }>();
    for (const { id, count } of this.days()) {
      const name = id.slice(0, 4);
      const year = years.get(name);
      // Groups `2023-05-02` with 3 photos and `2023-04-01` with 2 give 2023 a count of 5, and
      // `first` stays `2023-05-02`. Ids that don't start with a number are left out.
      if (year) year.count += count;
      else if (Number(name)) years.set(name, { name, count, first: id });
    }
    return [...years.values()];
  });
}
