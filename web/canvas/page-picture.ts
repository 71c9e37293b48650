import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ProjectContext } from '#web/document/context';
import { Page, Project } from '#web/document/project';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawPage } from './draw-page';

/** A page as a picture, drawn anew when its record is another: strips, dialogs and pages that aren't being edited. */
@Component({
  selector: 'app-page-picture',
  template: '<canvas #surface></canvas>',
  styles: ':host { display: block } canvas { display: block; width: 100% }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagePicture {
  readonly page = input.required<Page>();
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** In the page's own pixels; the picture itself takes the width of its place. */
  readonly width = input(200);
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  /** What of the project shows on a page besides its own record. */
  private readonly surroundings = computed(
    () => {
      const { pages, calendar, cover, orientation } = this.project();
      return { calendar, cover, orientation, count: pages.length, index: pages.indexOf(this.page()) };
    },
    { equal: (a, b) => Object.entries(a).every(([key, value]) => value === b[key as keyof typeof b]) },
  );

  /** The photos on the page as far as they show: a new turn is another picture. */
  private readonly photos = computed(() =>
    this.page()
      .objects.flatMap((object) => ('currentImageName' in object && object.currentImageName) || [])
      .map((image) => {
        const photo = this.context().photo(image);
        return photo ? `${photo.rotation} ${photo.width}` : 'gone';
      })
      .join(),
  );

  /** Nothing is drawn before it can be seen: a book has many pages, and each has its pictures. */
  private readonly isNear = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const sight = new IntersectionObserver(([entry]) => this.isNear.set(entry!.isIntersecting), {
      rootMargin: '200px',
    });
    sight.observe(host);
    inject(DestroyRef).onDestroy(() => sight.disconnect());
    let drawn: readonly unknown[] = [];
    effect((onCleanup) => {
      if (!this.isNear()) return;
      const wanted = [this.page(), this.surroundings(), this.photos(), this.width()];
      if (wanted.every((each, index) => each === drawn[index])) return;
      const newer = new AbortController();
      const draw = async () => {
        const [surface, page] = [this.surface().nativeElement, this.page()];
        const size = { width: this.width() * devicePixelRatio, signal: newer.signal };
        await drawPage(surface, page, this.project(), this.context(), this.pictures(), size);
        if (!newer.signal.aborted) drawn = wanted;
      };
      // While somebody types or drags, the picture follows at the first pause.
      const pause = setTimeout(() => untracked(() => void draw()), drawn.length ? PAUSE_MS : 0);
      onCleanup(() => {
        clearTimeout(pause);
        newer.abort();
      });
    });
  }
}

const PAUSE_MS = 250;
