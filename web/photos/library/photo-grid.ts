import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  type TemplateRef,
} from '@angular/core';
import { OneStop } from '#web/core/controls/one-stop';
import { type GridLayout, groupAt, layOutGroups, partsInView } from './grid-layout';

/** A group of photos in the list, such as those of a day. */
export interface GridGroup {
  readonly id: string;
  readonly count: number;
}

export interface TilePlace<Group = GridGroup> {
  readonly $implicit: Group;
  readonly index: number;
}

interface Part {
  readonly group: GridGroup;
  readonly top: number;
  /** Height of the rows above the rendered ones. */
  readonly skipped: number;
  readonly places: readonly TilePlace[];
}

/**
 * A list of photos in groups, of any length. Only the rows in view are rendered, so that ten thousand photos scroll
 * like two hundred. The parent provides the templates `#tile` and `#heading`.
 */
@Component({
  selector: 'app-photo-grid',
  imports: [NgTemplateOutlet, OneStop],
  templateUrl: './photo-grid.html',
  styleUrl: './photo-grid.css',
  host: { '(scroll)': 'scrolled()', tabindex: '-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoGrid {
  readonly groups = input<readonly GridGroup[]>([]);
  /** Minimum width of a tile, gap between tiles, and height of the caption below a picture, in pixels. */
  readonly tile = input(168);
  readonly gap = input(14);
  readonly caption = input(26);
  readonly headingHeight = input(60);
  /** Aspect ratio of a picture: width divided by height. */
  readonly ratio = input(3 / 2);
  /** Emits the groups in view whenever they change. */
  readonly seen = output<readonly GridGroup[]>();

  protected readonly tileTemplate = contentChild.required<TemplateRef<TilePlace>>('tile');
  protected readonly headingTemplate = contentChild<TemplateRef<{ $implicit: GridGroup }>>('heading');

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly size = signal({ width: 0, height: 0 });
  private readonly top = signal(0);

  protected readonly layout = computed<GridLayout>(() =>
    layOutGroups(
      this.groups().map(({ count }) => count),
      {
        width: this.size().width,
        tile: this.tile(),
        gap: this.gap(),
        belowPicture: this.caption() + this.gap(),
        heading: this.heading(),
        ratio: this.ratio(),
      },
    ),
  );
  private readonly heading = computed(() => (this.headingTemplate() ? this.headingHeight() : 0));

  /** Whether the list has its size, so that it can scroll to a group. */
  readonly isLaidOut = computed(() => this.size().height > 0);
  /** The group at the upper edge. */
  readonly current = computed(() => this.groups()[groupAt(this.layout().tops, this.top() + this.heading())]);

  private readonly ranges = computed(
    () => {
      const { height } = this.size();
      // Renders half a window more above and below, so that the next photos are already there when the customer
      // scrolls.
      const [from, to] = [this.top() - height / 2, this.top() + height * 1.5];
      const counts = this.groups().map(({ count }) => count);
      return height ? partsInView(this.layout(), counts, this.heading(), from, to) : [];
    },
    { equal: (a, b) => a.length === b.length && a.every((part, index) => isSame(part, b[index]!)) },
  );

  protected readonly parts = computed<readonly Part[]>(() => {
    const { tops, columns, rowHeight } = this.layout();
    return this.ranges().flatMap(({ group: place, first, end }) => {
      const group = this.groups()[place];
      if (!group) return [];
      const places = Array.from({ length: end - first }, (_, index) => ({ $implicit: group, index: first + index }));
      return { group, top: tops[place]!, skipped: (first / columns) * rowHeight, places };
    });
  });

  constructor() {
    const measured = new ResizeObserver(() => {
      const { paddingLeft, paddingRight } = getComputedStyle(this.host);
      const width = this.host.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
      this.size.set({ width, height: this.host.clientHeight });
    });
    afterNextRender(() => measured.observe(this.host));
    inject(DestroyRef).onDestroy(() => measured.disconnect());
    effect(() => this.seen.emit(this.ranges().flatMap(({ group }) => this.groups()[group] ?? [])));
  }

  /** Goes to a group, or to one of its photos. */
  show(id: string, photo?: number): void {
    const { tops, columns, rowHeight } = this.layout();
    const top = tops[this.groups().findIndex((group) => group.id === id)];
    if (top === undefined) return;
    const rows = photo === undefined ? 0 : this.heading() + Math.floor(photo / columns) * rowHeight;
    this.host.scrollTo({ top: top + rows });
  }

  protected scrolled(): void {
    this.top.set(this.host.scrollTop);
  }
}

const isSame = (a: object, b: object) => Object.entries(a).every(([key, value]) => b[key as keyof typeof b] === value);
