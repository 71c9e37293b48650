/*
 * Shows a row of page buttons and keeps the current page in the two-way bound `index`. The page
 * count follows from the total and the page size, and `pageWindow` picks the numbers around the
 * current page. A click on a number or an arrow goes through `navigateToPage`, which sets `index`,
 * and the row is then computed anew.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from './icon-button';
import { pageWindow } from './page-window';

/** Page numbers for a long list, between buttons for the previous and next page. */
@Component({
  selector: 'app-paginator',
  imports: [IconButton, TranslatePipe],
  template: `
    <ul class="layout-pagination list-unstyled d-flex align-items-center justify-content-between mb-0">
      <li>
        <button
          appIcon="chevron-left"
          class="btn-sm"
          [hint]="'web.previous' | translate"
          [attr.aria-disabled]="index() === 1"
          (click)="navigateToPage(index() - 1)"
        ></button>
      </li>
      @for (page of pages(); track page) {
        <li>
          <button
            type="button"
            class="btn btn-sm rounded-circle px-0 num"
            [class.btn-warning]="page === index()"
            [class.btn-light]="page !== index()"
            [attr.aria-current]="page === index() ? 'page' : null"
            (click)="navigateToPage(page)"
          >
            {{ names().at(page - 1) ?? page }}
          </button>
        </li>
      }
      <li>
        <button
          appIcon="chevron-right"
          class="btn-sm"
          [hint]="'web.next' | translate"
          [attr.aria-disabled]="index() === maxPages()"
          (click)="navigateToPage(index() + 1)"
        ></button>
      </li>
    </ul>
  `,
  styles: '.num { width: 1.5rem; height: 1.5rem; padding-block: 0; line-height: 1.5rem; font-size: 0.75rem; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Paginator {
  /** The current page, from 1. */
  readonly index = model(1);
  readonly totalCount = input.required<number>();
  /**
   * With the default of 1, each item is a page of its own.
   */
  readonly pageSize = input(1);
  /** How many numbers are shown at most. */
  readonly rulerLength = input(5);
  /** Labels to show on the buttons instead of page numbers. */
  readonly names = input<readonly (string | number)[]>([]);
  /**
   * A partly filled last page counts: 21 items at 10 a page give 3 pages. An empty list gives 0.
   */
  protected readonly maxPages = computed(() => Math.ceil(this.totalCount() / this.pageSize()));
  /**
   * Capped at the page count because `pageWindow` returns exactly as many numbers as requested:
   * for page 1 of 3, a length of 5 would add pages 4 and 5.
   */
  protected readonly pages = computed(() =>
    pageWindow(this.index(), this.maxPages(), Math.min(this.rulerLength(), this.maxPages())),
  );

  protected navigateToPage(page: number): void {
    // The arrow buttons are only marked with `aria-disabled` and still react to clicks, so page 0
    // and the page after the last are turned away here.
    if (page > 0 && page <= this.maxPages()) this.index.set(page);
  }
}
