/*
 * Shows one page of the project at a time and lets the user turn pages, zoom and drag the enlarged
 * picture. The tool buttons change the page index or the zoom percentage, and the template redraws
 * from the values computed from these. The zoom signal belongs to the injected PreviewZoom, while
 * the index starts at the page open in the editor. Each scroll records which point is in the
 * middle, and an effect after rendering scrolls back to that point once the picture has its new
 * size.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import { percent } from '#web/core/language/percent';
import { frontOfPage } from '#web/document/product-rules';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PreviewZoom } from './preview-zoom';

/**
 * Percentage points per click. The zoom buttons stop by comparing with an exact end value, so
 * steps from 100 must land on 50 and 200: 100, 75, 50 works, whereas a step of 30 would go 70, 40
 * and miss the end.
 */
const STEP = 25;

/** Shows single pages as they will be printed, with zoom. */
@Component({
  selector: 'app-simple-page-preview',
  imports: [DialogHeader, IconButton, PagePicture, TranslatePipe],
  template: `
    <app-dialog-header>{{ label() || ('lite.editor_page_preview.label_current_page' | translate) }}</app-dialog-header>
    <div
      #view
      class="view"
      [class.can-pan]="percent() > 100"
      (pointerdown)="isPanning.set(percent() > 100)"
      (pointermove)="isPanning() && view.scrollBy(-$event.movementX, -$event.movementY)"
      (pointerup)="isPanning.set(false)"
      (pointerleave)="isPanning.set(false)"
      (scroll)="look()"
    >
      @if (page(); as page) {
        <app-page-picture
          [page]="page"
          [project]="session.editor.project()"
          [context]="session.context()"
          [pictures]="session.pictures"
          [part]="part()"
          [width]="1200 * Math.max(1, percent() / 100)"
          [style.--ratio]="part().width / part().height"
          [style.--zoom]="percent() / 100"
        />
      }
    </div>
    <div class="modal-footer justify-content-center border-0">
      @for (tool of tools; track tool.icon) {
        <button
          [appIcon]="tool.icon"
          [attr.aria-disabled]="!tool.can()"
          [hint]="tool.text | translate"
          (click)="tool.run()"
        ></button>
        @if (tool.icon === 'minus') {
          <button
            type="button"
            class="btn btn-light num"
            [title]="'lite.editor_page_preview.title_reset_zoom' | translate"
            (click)="percent.set(100)"
          >
            {{ written(percent() / 100) }}
          </button>
        }
      }
    </div>
  `,
  styles: `
    .view {
      display: grid;
      height: min(40rem, 70vh);
      padding: 1rem;
      overflow: auto;
      background: var(--ground);
      container-type: size;
      scrollbar-width: thin;
    }
    .can-pan {
      cursor: grab;
      user-select: none;
    }
    app-page-picture {
      width: calc(min(100cqw - 2rem, (100cqh - 2rem) * var(--ratio)) * var(--zoom));
      margin: auto;
      background: #fff;
      box-shadow: var(--sh-paper);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimplePagePreview {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  /**
   * Templates can't reach globals, and this one needs Math.max to keep the picture at least 1200
   * wide below 100 percent.
   */
  protected readonly Math = Math;
  /**
   * Read once at creation, so the index refers to the same list for as long as the dialog is open.
   */
  private readonly pages = this.session.editor.project().pages;
  /**
   * findIndex gives -1 if the editor's page isn't in the list; the preview then starts at the
   * first page.
   */
  private readonly index = signal(
    Math.max(
      0,
      this.pages.findIndex(({ id }) => id === this.session.view.page()),
    ),
  );
  protected readonly page = computed(() => this.pages[this.index()]);
  /**
   * The assertion on page() holds because the template reads part() only inside its check for a
   * page.
   */
  protected readonly part = computed(() =>
    frontOfPage(this.page()!, this.session.editor.project(), this.session.product()),
  );
  protected readonly label = computed(() => this.session.labels()[this.index()]?.short);
  protected readonly percent = inject(PreviewZoom).percent;
  /**
   * This is the imported formatting function, not the signal above. It takes a fraction, so the
   * template divides by 100 first.
   */
  protected readonly written = percent;
  protected readonly isPanning = signal(false);
  private readonly view = viewChild.required<ElementRef<HTMLElement>>('view');
  /**
   * Center of the visible part, as fractions of the whole width and height. Keeps the same part in view when the zoom
   * changes.
   */
  private middle = { x: 0.5, y: 0.5 };

  constructor() {
    // Reading page() and percent() makes the effect run again when either changes; their values
    // aren't needed. It has to wait for rendering, because scrollWidth and scrollHeight must
    // already reflect the new zoom.
    afterRenderEffect(() => {
      this.page();
      this.percent();
      const view = this.view().nativeElement;
      const { x, y } = this.middle;
      // Turns the fraction back into a scroll offset. With x at 0.5, a width of 2000 and a view of
      // 800, it scrolls to 1000 - 400 = 600.
      view.scrollTo(x * view.scrollWidth - view.clientWidth / 2, y * view.scrollHeight - view.clientHeight / 2);
    });
  }

  protected look(): void {
    const { clientWidth, clientHeight, scrollLeft, scrollTop, scrollWidth, scrollHeight } = this.view().nativeElement;
    // Inverse of the calculation in the effect: an offset of 600 in a view of 800 gives (600 +
    // 400) / 2000 = 0.5. A plain field rather than a signal, so scrolling doesn't trigger the
    // effect.
    this.middle = { x: (scrollLeft + clientWidth / 2) / scrollWidth, y: (scrollTop + clientHeight / 2) / scrollHeight };
  }

  private readonly turn = (step: 1 | -1, icon: string, text: string) => ({
    icon,
    text: `lite.editor_page_preview.${text}`,
    // Before the first and after the last page the lookup gives undefined, which disables the
    // button.
    can: () => !!this.pages[this.index() + step],
    run: () => this.index.update((index) => index + step),
  });
  private readonly zoom = (step: number, end: number, icon: string, text: string) => ({
    icon,
    text: `lite.editor_editing_area.${text}`,
    can: () => this.percent() !== end,
    run: () => this.percent.update((percent) => percent + step),
  });
  /**
   * Stands after turn and zoom because fields are initialized in order. The template puts the
   * reset button right after the minus icon and tracks buttons by icon, so icons must stay unique.
   */
  protected readonly tools = [
    this.turn(-1, 'chevron-left', 'title_prev'),
    this.zoom(-STEP, 50, 'minus', 'title_zoom_out'),
    this.zoom(STEP, 200, 'plus', 'title_zoom_in'),
    this.turn(1, 'chevron-right', 'title_next'),
  ];
}
