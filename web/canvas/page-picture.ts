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
import type { ProjectContext } from '#web/document/context';
import type { Box, Page, Project } from '#web/document/project';
import { type Pictures, RETRY_MS } from '#web/photos/pictures/pictures';
import { drawFinished } from './draw-finished';
import { drawPage } from './draw-page';
import { looksOf, sameLooks } from './page-looks';

/** A picture of a page that follows its changes, for strips, dialogs and pages that aren't being edited. */
@Component({
  selector: 'app-page-picture',
  template: '<canvas #surface></canvas>',
  styles: ':host { display: block } canvas { display: block; width: 100% }',
  host: { '[attr.aria-busy]': 'isBusy()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagePicture {
  readonly page = input.required<Page>();
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** The width of the drawing in pixels. On the screen, the picture fills its place. */
  readonly width = input(200);
  /** How long to wait for further changes before drawing again, because the customer may be typing or dragging. */
  readonly pauseMs = input(250);
  /** The part of the page to show as on the finished product. By default, the whole page is shown as designed. */
  readonly part = input<Box>();
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  private readonly looks = computed(() => looksOf(this.page(), this.project(), this.context()), { equal: sameLooks });

  /** Whether the picture is in or near view. It isn't drawn earlier, because a book has many pages with pictures. */
  private readonly isNear = signal(false);
  /** Whether the page has changed since it was drawn, or some of its pictures are still loading. */
  protected readonly isBusy = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // If several changes are reported at once, the last one counts.
    const sight = new IntersectionObserver((entries) => this.isNear.set(entries.at(-1)!.isIntersecting), {
      rootMargin: '200px',
    });
    sight.observe(host);
    inject(DestroyRef).onDestroy(() => sight.disconnect());
    let drawn: readonly unknown[] = [];
    effect((onCleanup) => {
      if (!this.isNear()) return;
      const wanted = [...this.looks(), this.width(), ...Object.values(this.part() ?? {})];
      if (sameLooks(wanted, drawn)) return this.isBusy.set(false);
      this.isBusy.set(true);
      const newer = new AbortController();
      const draw = async (wait: number): Promise<void> => {
        const [surface, part] = [this.surface().nativeElement, this.part()];
        // Also ends with the editor, because its dialogs may stay open for a moment after it closes.
        const signal = AbortSignal.any([newer.signal, this.pictures().over]);
        const size = { width: this.width() * devicePixelRatio, signal };
        const drawing = [surface, this.page(), this.project(), this.context(), this.pictures()] as const;
        const lacking = await (part ? drawFinished(...drawing, { ...size, part }) : drawPage(...drawing, size));
        if (signal.aborted) return;
        if (lacking.length) pause = setTimeout(() => void draw(2 * wait), wait);
        else {
          drawn = wanted;
          this.isBusy.set(false);
        }
      };
      let pause = setTimeout(() => untracked(() => void draw(RETRY_MS)), drawn.length ? untracked(this.pauseMs) : 0);
      onCleanup(() => {
        clearTimeout(pause);
        newer.abort();
      });
    });
  }
}
