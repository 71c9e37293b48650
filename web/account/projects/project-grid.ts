import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  TemplateRef,
} from '@angular/core';
import { layOutGroups, partsInView } from '#web/photos/library/grid-layout';
import type { ListedProject } from './project-records';

/** Height of the name, the product, one line of badges and the gap to the next row, in pixels. */
const belowPicture = 128;

/** Cards in rows. Only those near the visible area are rendered, so that long lists scroll as fast as short ones. */
@Component({
  selector: 'app-project-grid',
  imports: [NgTemplateOutlet],
  template: `
    <div
      class="rows"
      [style.padding-top.px]="above()"
      [style.grid-template-columns]="columns()"
      [style.grid-auto-rows.px]="layout().rowHeight"
    >
      @for (project of shown(); track project.entry.ID) {
        <ng-container [ngTemplateOutlet]="card()" [ngTemplateOutletContext]="{ $implicit: project }" />
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .rows {
      display: grid;
      column-gap: 1.75rem;
    }
  `,
  host: { '[style.height.px]': 'height()', '(window:scroll)': 'measure()', '(window:resize)': 'measure()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectGrid {
  readonly projects = input.required<readonly ListedProject[]>();
  protected readonly card = contentChild.required<TemplateRef<{ $implicit: ListedProject }>>(TemplateRef);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly width = signal(0);
  /** The visible part of the list, plus half a window on each side. */
  private readonly stretch = signal<readonly [from: number, to: number]>([0, 0]);

  protected readonly layout = computed(() =>
    layOutGroups([this.projects().length], {
      width: this.width(),
      tile: 248,
      gap: 28,
      ratio: 4 / 3,
      belowPicture,
      heading: 0,
    }),
  );
  protected readonly height = computed(() => this.layout().tops[1]);
  /** Whether the list has its size, so that the page can scroll to its former position. */
  readonly isLaidOut = computed(() => this.width() > 0);
  protected readonly columns = computed(() => `repeat(${this.layout().columns}, minmax(0, 1fr))`);
  private readonly part = computed(
    () => partsInView(this.layout(), [this.projects().length], 0, ...this.stretch())[0] ?? { first: 0, end: 0 },
    { equal: (a, b) => a.first === b.first && a.end === b.end },
  );
  protected readonly above = computed(() => (this.part().first / this.layout().columns) * this.layout().rowHeight);
  protected readonly shown = computed(() => this.projects().slice(this.part().first, this.part().end));

  constructor() {
    const measured = new ResizeObserver(() => this.measure());
    afterNextRender(() => {
      // The observer only reports the size one frame later.
      this.measure();
      measured.observe(this.host);
    });
    inject(DestroyRef).onDestroy(() => measured.disconnect());
  }

  protected measure(): void {
    const { top, width } = this.host.getBoundingClientRect();
    this.width.set(width);
    this.stretch.set([-top - innerHeight / 2, -top + innerHeight * 1.5]);
  }
}
