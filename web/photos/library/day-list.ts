/*
 * Shows the days as a scrolling list of buttons and emits the id of the one clicked. It doesn't
 * change the current day itself: the parent passes that in, and it decides which row is
 * highlighted. Whenever the list's size changes, as on opening its menu, it measures itself again
 * and scrolls the current day into view.
 */
import { CdkVirtualScrollViewport, ScrollingModule } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { longDay } from './days';
import type { GridGroup } from './photo-grid';

/**
 * Must equal the button height in the styles, because the viewport calculates from it which rows
 * to render and where.
 */
const ROW = 30;
const MOST_ROWS = 12;

/**
 * List of the library's days with their number of photos, to jump to one of them. It is virtual, because libraries can
 * have thousands of days.
 */
@Component({
  selector: 'app-day-list',
  imports: [ScrollingModule, TranslatePipe],
  template: `
    <cdk-virtual-scroll-viewport [itemSize]="row" [style.height.px]="height()">
      <button
        *cdkVirtualFor="let day of days(); trackBy: byId"
        type="button"
        class="ring-inside"
        [id]="'drop' + day.id"
        [class.on]="day.id === current()"
        (click)="chosen.emit(day.id)"
      >
        {{ longDay(day.id) || ('web.myphotos_no_date' | translate) }}
        <span class="num">{{ day.count }}</span>
      </button>
    </cdk-virtual-scroll-viewport>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 0.5rem;
      width: calc(100% - 2px);
      height: 30px;
      margin: 0 1px;
      padding: 0 0.75rem;
      border: 0;
      border-radius: 8px;
      background: none;
      color: var(--ink-2);
      text-align: left;
      white-space: nowrap;
    }
    button:hover {
      background: #e6e6e6;
    }
    .on {
      background: #fff;
      color: var(--ink);
      font-weight: 600;
      box-shadow: 0 0 0 1px var(--line);
    }
    cdk-virtual-scroll-viewport {
      scrollbar-width: thin;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayList {
  readonly days = input.required<readonly GridGroup[]>();
  readonly current = input<string | undefined>();
  readonly chosen = output<string>();
  protected readonly row = ROW;
  /**
   * The viewport needs a fixed height, as its rows don't stretch it. Three days give 92 pixels,
   * and twelve or more give 362.
   */
  protected readonly height = computed(() => Math.min(this.days().length, MOST_ROWS) * ROW + 2);
  protected readonly longDay = longDay;
  protected readonly byId = (_: number, { id }: GridGroup) => id;
  private readonly viewport = viewChild.required(CdkVirtualScrollViewport);

  constructor() {
    // In a closed menu the list has no size, so it would render too few days after the menu opens.
    const opened = new ResizeObserver(() => {
      // Has to come before scrolling, so that the rows are rendered for the new size.
      this.viewport().checkViewportSize();
      const current = this.days().findIndex(({ id }) => id === this.current());
      // Leaves six rows above the current day: index 20 scrolls to 14. Early days, and an unknown
      // one with index -1, scroll to the top.
      this.viewport().scrollToIndex(Math.max(0, current - MOST_ROWS / 2));
    });
    opened.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    // Ends the observation with the component, so that the callback can't reach a destroyed
    // viewport.
    inject(DestroyRef).onDestroy(() => opened.disconnect());
  }
}
