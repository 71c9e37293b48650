import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { IconButton } from '#web/core/controls/icon-button';
import { dateLocale } from '#web/core/edition/globals';
import type { ProjectContext } from '#web/document/context';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { type Leaf, leafLabel, leavesOf, nextLeaf } from './leaves';
import { PanPhotos, type PhotoDragging } from './pan-photos';

/**
 * Space around the largest page in pixels: for the arrows at its sides, and for the binding and the slider above and
 * below.
 */
const [SIDES, ENDS] = [184, 176];

/** A book or calendar to leaf through: arrows, a slider, a strip of all its pages, and the arrow keys. */
@Component({
  selector: 'app-flip-view',
  imports: [IconButton, PagePicture, PanPhotos, TranslatePipe],
  templateUrl: './flip-view.html',
  styleUrl: './flip-view.css',
  host: { '(document:keydown.arrowLeft)': 'turn(-1)', '(document:keydown.arrowRight)': 'turn(1)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FlipView {
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** ID of the page that is open at first. */
  readonly start = input<string>();
  /** Missing if the project can only be viewed. */
  readonly dragging = input<PhotoDragging>();
  private readonly texts = inject(TranslateService);

  protected readonly leaves = computed(() => leavesOf(this.project(), this.context()));
  readonly at = linkedSignal(() => {
    const page = this.start();
    const leaves = untracked(this.leaves);
    return Math.max(
      0,
      leaves.findIndex((leaf) => leaf.page.id === page),
    );
  });
  /** Position of the slider while it is being dragged. */
  protected readonly sliding = signal<number | undefined>(undefined);
  protected readonly ways = [-1, 1] as const;
  protected readonly isBook = computed(() => productKind(this.context().product.preview) === 'BOOK');
  /** The open leaf and its neighbours, which are drawn in advance. */
  protected readonly near = computed(() => {
    const [leaves, at] = [this.leaves(), this.at()];
    return leaves.map((leaf, index) => ({ leaf, index })).filter(({ index }) => Math.abs(index - at) <= 1);
  });
  /** ID of the open page. */
  readonly page = computed(() => this.leaves()[this.at()]?.page.id);

  private readonly room = signal({ width: innerWidth, height: innerHeight - 200 });
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    const measured = new ResizeObserver(([entry]) => this.room.set(entry!.contentRect));
    afterNextRender(() => measured.observe(this.area().nativeElement));
    inject(DestroyRef).onDestroy(() => measured.disconnect());
    afterRenderEffect(() => {
      const tile = this.strip().nativeElement.children[this.at()];
      tile?.scrollIntoView({ behavior: 'smooth', inline: 'center', block: 'nearest' });
    });
  }

  protected label(index: number): string {
    return leafLabel(this.leaves()[index]?.name ?? [], (key) => String(this.texts.instant(key)), dateLocale);
  }

  /** Width of a leaf, as large as the window allows, in pixels. */
  protected width({ part }: Leaf): number {
    const { width, height } = this.room();
    return Math.max(100, Math.floor(Math.min(width - SIDES, ((height - ENDS) * part.width) / part.height)));
  }

  protected address({ mask }: Leaf): string | undefined {
    return mask && this.pictures().address({ kind: 'preview', name: mask.file }, 0);
  }

  protected isEnd(way: 1 | -1): boolean {
    return nextLeaf(this.at(), way, this.leaves().length, !this.isBook()) === this.at();
  }

  turn(way: 1 | -1): void {
    this.at.set(nextLeaf(this.at(), way, this.leaves().length, !this.isBook()));
  }

  protected slideTo({ valueAsNumber }: HTMLInputElement): void {
    this.sliding.set(undefined);
    this.at.set(valueAsNumber);
  }
}
