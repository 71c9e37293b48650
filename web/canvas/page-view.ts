import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  type OnDestroy,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Page } from '#web/document/project';
import { type Pictures, RETRY_MS } from '#web/photos/pictures/pictures';
import type { Editor } from './editor';
import { PageStage, type StageEvent } from './page-stage';
import type { Margins } from './stage/page-in-view';

/** The page being edited, as large as its place allows. */
@Component({
  selector: 'app-page-view',
  template: '<canvas #surface></canvas>',
  styles: ':host { display: block; overflow: hidden; width: 100%; height: 100% }',
  host: { '[attr.aria-busy]': 'loading() > 0', '(window:online)': 'retry?.()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageView implements OnDestroy {
  readonly editor = input.required<Editor>();
  readonly pictures = input.required<Pictures>();
  readonly margin = input<number | Margins>(48);
  /** 1 shows the whole page. */
  readonly zoom = input(1);
  /** Emits when the customer has done something on the page. */
  readonly happened = output<StageEvent>();
  /** Emits when the page is shown with its pictures, with the names of those that couldn't be loaded. */
  readonly shown = output<readonly string[]>();
  /** The stage, for what only the canvas knows, such as the position of objects, and for requesting pictures again. */
  readonly stage = signal<PageStage | undefined>(undefined);
  /** Emits the stage when it is ready, and undefined when it ends. */
  readonly ready = output<PageStage | undefined>();
  /** The number of page updates whose pictures are still loading. */
  protected readonly loading = signal(0);
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  constructor() {
    const texts = inject(TranslateService);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const size = () => ({ width: host.clientWidth, height: host.clientHeight });
    const resized = new ResizeObserver(() => this.stage()?.resize(size()));
    afterNextRender(() => {
      const options = {
        ...size(),
        margin: this.margin(),
        fieldName: String(texts.instant('topmenu.selected_object_type_text')),
        happened: (event: StageEvent) => this.happened.emit(event),
      };
      this.stage.set(new PageStage(this.surface().nativeElement, this.editor(), this.pictures(), options));
      this.ready.emit(this.stage());
      resized.observe(host);
    });
    effect(() => {
      const stage = this.stage();
      const page = this.editor().page();
      // The page also depends on the project's calendar and cover.
      this.editor().project();
      if (stage && page) void untracked(() => this.show(stage, page));
    });
    effect(() => {
      const editor = this.editor();
      // Reads the photos, so that this effect runs again when one of them changes.
      for (const object of editor.page()?.objects ?? []) {
        if (object.elementType === 'image' && object.currentImageName) editor.context().photo(object.currentImageName);
      }
      void untracked(() => this.stage()?.photosChanged());
    });
    effect(() => this.stage()?.selecting.follow());
    effect(() => this.stage()?.zoomTo(this.zoom()));
    effect(() => this.stage()?.leaveRoom(this.margin()));
    inject(DestroyRef).onDestroy(() => {
      resized.disconnect();
      void this.stage()?.dispose();
      this.stage.set(undefined);
    });
  }

  /** `DestroyRef` calls back too late, when the outputs are already closed. */
  ngOnDestroy(): void {
    clearTimeout(this.waiting);
    this.ready.emit(undefined);
  }

  /** Requests missing pictures again after a while, or once the connection is back. */
  private askAgain(stage: PageStage, page: Page, wait = RETRY_MS): void {
    clearTimeout(this.waiting);
    const isOpen = () => this.stage() === stage && this.editor().pageId() === page.id;
    const retry = async () => {
      if (isOpen() && (await stage.retry()).length && isOpen()) this.askAgain(stage, page, 2 * wait);
    };
    this.waiting = setTimeout(() => void retry(), wait);
    this.retry = retry;
  }
  private waiting?: ReturnType<typeof setTimeout>;
  protected retry?: () => Promise<void>;

  private async show(stage: PageStage, page: Page): Promise<void> {
    this.loading.update((count) => count + 1);
    const lacking = await stage.show(page).finally(() => this.loading.update((count) => count - 1));
    this.shown.emit(lacking);
    if (lacking.length) this.askAgain(stage, page);
  }
}
