import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  input,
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

  constructor() {
    let drawn = false;
    effect((onCleanup) => {
      const newer = new AbortController();
      const page = this.page();
      this.surroundings();
      const size = { width: this.width() * devicePixelRatio, signal: newer.signal };
      const draw = () =>
        untracked(() =>
          drawPage(this.surface().nativeElement, page, this.project(), this.context(), this.pictures(), size),
        );
      // While somebody types or drags, the picture follows at the first pause.
      const pause = setTimeout(() => void draw(), drawn ? PAUSE_MS : 0);
      drawn = true;
      onCleanup(() => {
        clearTimeout(pause);
        newer.abort();
      });
    });
  }
}

const PAUSE_MS = 250;
