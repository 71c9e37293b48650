/*
 * Enlarges a page of the strip after the pointer has rested on its tile. Listeners on the strip
 * element turn pointer events into the signal pointed, delayed by a timer, and shown derives the
 * page and the position of the picture from it. Leaving the strip, pressing the pointer or
 * destroying the component cancels both the timer and the picture.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { PagePicture } from '#web/canvas/page-picture';
import { PageStrip } from '#web/editors/shared/pages/page-strip';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Time in milliseconds for which the pointer has to stay on a page tile before the page is enlarged. */
const PAUSE_MS = 300;

/** Shows an enlarged picture of the page tile under the pointer. Must be placed inside a page strip. */
@Component({
  selector: 'app-page-peek',
  imports: [PagePicture],
  template: `
    @if (shown(); as at) {
      <div
        [class.upright]="at.page.height > at.page.width"
        [style.left.px]="at.left"
        [style.bottom.px]="at.bottom"
        aria-hidden="true"
      >
        <app-page-picture
          [page]="at.page"
          [project]="session.editor.project()"
          [context]="session.context()"
          [pictures]="session.pictures"
          [width]="420"
        />
      </div>
    }
  `,
  styles: `
    div {
      position: fixed;
      z-index: var(--z-objbar);
      translate: -50%;
      width: 20rem;
      padding: 0.5rem;
      background: #fff;
      border-radius: var(--r-control);
      box-shadow: var(--sh-pop);
      pointer-events: none;
    }
    .upright {
      width: 12rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagePeek {
  protected readonly session = inject(ProjectSession);
  private readonly strip = inject(PageStrip).element;
  private readonly pointed = signal<{ readonly id: string; readonly box: DOMRect } | undefined>(undefined);
  /**
   * The page is looked up by id on each change of the project, so the picture follows edits and
   * disappears when the page is deleted.
   */
  protected readonly shown = computed(() => {
    const pointed = this.pointed();
    const page = this.session.editor.project().pages.find(({ id }) => id === pointed?.id);
    if (!pointed || !page) return undefined;
    // Somewhat more than half of the 20rem width, which is 160 pixels at a root font size of 16
    // pixels.
    const half = 170;
    const middle = pointed.box.left + pointed.box.width / 2;
    // Stays above the strip, because panels lie beside it.
    const { left, right } = this.strip.getBoundingClientRect();
    // The box is centred on left by its translate. In a strip from 0 to 1000, a tile with its
    // middle at 50 gives 170 and one at 950 gives 830. If the strip is too narrow for both limits,
    // the left one wins.
    return {
      page,
      left: Math.max(Math.min(middle, right - half), left + half),
      bottom: innerHeight - pointed.box.top + 12,
    };
  });

  constructor() {
    const { strip } = this;
    let pause: ReturnType<typeof setTimeout>;
    const point = ({ target }: Event) => {
      const tile = (target as HTMLElement).closest<HTMLElement>('[data-page]');
      const id = tile?.dataset['page'];
      // Moving between the children of a tile fires pointerover again. An enlarged page stays as
      // it is, but while the timer is still running such an event restarts the pause.
      if (id && id === this.pointed()?.id) return;
      this.leave();
      clearTimeout(pause);
      // The box is measured when the pause ends, not when it starts, so scrolling in between
      // doesn't misplace the picture.
      if (id) pause = setTimeout(() => this.pointed.set({ id, box: tile.getBoundingClientRect() }), PAUSE_MS);
    };
    const leave = () => {
      clearTimeout(pause);
      this.leave();
    };
    strip.addEventListener('pointerover', point);
    strip.addEventListener('pointerleave', leave);
    strip.addEventListener('pointerdown', leave);
    // Without this, a timer still running would set the signal after the component is gone.
    inject(DestroyRef).onDestroy(leave);
  }

  private leave(): void {
    this.pointed.set(undefined);
  }
}
