import { CdkDrag, type CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import type { PageSide } from '#web/document/layout/sides';
import { canMovePage } from '#web/document/pages/page-changes';
import { hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { ProjectSession } from '../project-session';
import {
  addPage,
  addToEnd,
  canAddPage,
  deletePage,
  duplicatePage,
  hasFreePages,
  movePageTo,
  moves,
  openPage,
} from './page-commands';
import { isWarning } from './page-issues';
import { pickablePartsOf, toggleHalf } from './page-selection';

/** Small pictures of all pages, to open, move, add and remove them. */
@Component({
  selector: 'app-page-tiles',
  imports: [CdkDrag, CdkDropList, Hint, Icon, NgbDropdownModule, PagePicture, TranslatePipe],
  templateUrl: './page-tiles.html',
  styleUrl: './page-tiles.css',
  host: { '[class.is-grid]': 'isGrid()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageTiles {
  protected readonly session = inject(ProjectSession);
  /** Rows of larger pictures instead of one line. */
  readonly isGrid = input(false);
  /** For a dialog in which pages can only be moved. */
  readonly onlyMoves = input(false);

  /** Id of a page that the customer wants to open from such a dialog. */
  readonly chosen = output<string>();

  /**
   * Id of the page under the mouse or with the focus. Only this page has a menu, because a long book would otherwise
   * have a hundred.
   */
  protected readonly near = signal('');

  /** When a dialog closes and returns the focus, the menu stays at the page under the mouse. */
  protected focused({ target }: Event, pageId: string): void {
    if ((target as Element).matches(':focus-visible')) this.near.set(pageId);
  }

  protected readonly tiles = computed(() => {
    const project = this.session.editor.project();
    const product = this.session.product();
    const labels = this.session.labels();
    const isFree = hasFreePages(this.session);
    const isPhotoPrint = productKind(product.preview) === 'PRINT';
    const warnings = this.session.issues().filter(isWarning);
    const flawed = new Set(warnings.map(({ pageId }) => pageId));
    const bad = new Set(warnings.flatMap(({ level, pageId }) => (level === 'asks' ? pageId : [])));
    return project.pages.map((page, index) => ({
      page,
      index,
      label: labels[index]!.short + ((page.quantity ?? 1) > 1 ? ` · ${page.quantity}×` : ''),
      isFlawed: flawed.has(page.id),
      isBad: bad.has(page.id),
      isFixed: !canMovePage(project, index, product),
      hasMenu: this.onlyMoves() || isFree,
      isSingle: !hasHalves(page, product),
      mayAdd: !isPhotoPrint,
      mayCopy: page.kind !== 'cover' && !isPhotoPrint,
      halves: pickablePartsOf(page, labels[index]!).map((id) => {
        const side = id.split(':')[1] as PageSide | undefined;
        return { id, side, name: (side && labels[index]![side]) ?? labels[index]!.short };
      }),
    }));
  });
  protected readonly mayGrow = computed(() => !this.onlyMoves() && canAddPage(this.session));
  protected readonly mayBeHere = (index: number): boolean => this.tiles()[index]?.isFixed === false;
  protected readonly ways = moves;
  protected readonly isPicked = (half: string): boolean => this.session.view.pickedHalves().has(half);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Keeps the open page in view when the customer changes pages, adds one, or opens a panel beside them.
    const show = () => {
      const page = this.session.view.page();
      host.querySelector(`[data-page="${page}"]`)?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    };
    afterRenderEffect(show);
    const resized = new ResizeObserver(show);
    resized.observe(host);
    inject(DestroyRef).onDestroy(() => resized.disconnect());
  }

  protected open(pageId: string): void {
    if (!this.onlyMoves()) openPage(this.session, pageId);
  }

  protected move({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    movePageTo(this.session, previousIndex, currentIndex);
  }

  protected step(index: number, by: 1 | -1): void {
    movePageTo(this.session, index, index + by);
  }

  protected readonly pick = (half: string): void => toggleHalf(this.session, half);
  protected readonly add = (index: number): Promise<boolean> => addPage(this.session, index);
  protected readonly addToEnd = (): Promise<boolean> => addToEnd(this.session);
  protected readonly duplicate = (pageId: string): Promise<void> => duplicatePage(this.session, pageId);
  protected readonly remove = (pageId: string): Promise<void> => deletePage(this.session, pageId);
}
