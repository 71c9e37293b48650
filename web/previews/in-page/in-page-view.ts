import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { looksOf, sameLooks } from '#web/canvas/page-looks';
import type { ProjectContext } from '#web/document/context';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { drawInPage } from './compose';
import { photographOf } from './photograph';

/** Shows a page in a photograph of the finished product, or on a plain background if there is no photograph. */
@Component({
  selector: 'app-in-page-view',
  template: `
    @let photo = photograph();
    <div
      class="photograph"
      [class.is-plain]="!photo"
      [style.--shape]="photo?.shape"
      [style.--x]="photo?.alignX"
      [style.--y]="photo?.alignY"
      [style.--left]="photo && photo.left / 100"
      [style.--top]="photo && photo.top / 100"
      [style.--width]="photo && photo.width / 100"
      [style.--height]="photo && photo.height / 100"
      [style.background-image]="photo && 'url(' + address(photo.file) + ')'"
    >
      <canvas
        #surface
        [style.left.%]="photo?.left"
        [style.top.%]="photo?.top"
        [style.width.%]="photo?.width"
        [style.--page]="shape()"
      ></canvas>
      @if (photo) {
        <img hidden alt="" [src]="address(photo.file)" (error)="missing.set(photo.file)" />
      }
    </div>
    @if (!isShown()) {
      <span class="spinner-border" role="status"></span>
    }
  `,
  styleUrl: './in-page-view.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InPageView {
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  readonly page = input(0);
  protected readonly isShown = signal(false);
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');
  /** File name of a photograph that the shop doesn't have. */
  protected readonly missing = signal('');
  protected readonly photograph = computed(() => {
    const photo = photographOf(this.project(), this.context());
    return photo?.file === this.missing() ? undefined : photo;
  });
  protected readonly shape = computed(() => {
    const page = this.project().pages[this.page()];
    return page ? page.width / page.height : 1;
  });
  private readonly looks = computed(
    () => {
      const [project, context] = [this.project(), this.context()];
      const page = project.pages[this.page()];
      return page ? [project.paper, ...looksOf(page, project, context)] : [];
    },
    { equal: sameLooks },
  );

  constructor() {
    effect((onCleanup) => {
      this.looks();
      const newer = new AbortController();
      // While the customer types or drags, the picture waits for the first pause.
      const pause = setTimeout(() => void this.draw(newer.signal), untracked(this.isShown) ? PAUSE_MS : 0);
      onCleanup(() => {
        clearTimeout(pause);
        newer.abort();
      });
    });
  }

  private async draw(signal: AbortSignal): Promise<void> {
    const size = { width: WIDTH, signal };
    await drawInPage(this.surface().nativeElement, this.page(), this.project(), this.context(), this.pictures(), size);
    if (!signal.aborted) this.isShown.set(true);
  }

  protected address(file: string): string {
    return this.pictures().address({ kind: 'preview', name: file }, 0);
  }
}

const PAUSE_MS = 250;
/** Width of the drawing in pixels, enough for a large window. */
const WIDTH = 1200;
