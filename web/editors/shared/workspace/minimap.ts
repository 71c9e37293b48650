/*
 * Draws a reduced page with a frame around its visible part, and turns presses on it into
 * movements of the large page. The stage's page box is the common source: minimapOf() derives the
 * frame from it, and show() converts a place on the map back into stage pixels. In the other
 * direction, an effect listens on the canvas and marks the pointer's place on the map. Without a
 * stage, or with the whole page in view, there is no map and no listener.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { PagePicture } from '#web/canvas/page-picture';
import type { Point } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { minimapOf } from './minimap-geometry';

/**
 * Small picture of the whole page in a corner, while only a part of the page is visible. Pressing or dragging on it
 * shows that part.
 */
@Component({
  selector: 'app-minimap',
  imports: [PagePicture],
  template: `
    @if (map(); as map) {
      @if (session.editor.page(); as page) {
        <div
          class="map"
          aria-hidden="true"
          [style.width.px]="map.width"
          [style.height.px]="map.height"
          (pointerdown)="take($event)"
          (pointermove)="follow($event)"
        >
          <app-page-picture
            [page]="page"
            [project]="session.editor.project()"
            [context]="session.context()"
            [pictures]="session.pictures"
            [width]="180"
          />
          <span
            [style.left.px]="map.seen.left"
            [style.top.px]="map.seen.top"
            [style.width.px]="map.seen.width"
            [style.height.px]="map.seen.height"
          ></span>
          @if (pointer(); as at) {
            <i [style.left.px]="at.x * map.width" [style.top.px]="at.y * map.height"></i>
          }
        </div>
      }
    }
  `,
  styleUrl: './minimap.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MinimapView {
  protected readonly session = inject(ProjectSession);
  protected readonly map = computed(() => {
    const stage = this.session.view.stage();
    return stage && minimapOf(stage.pageBox(), { width: stage.canvas.width, height: stage.canvas.height });
  });

  /**
   * Reduced to a boolean so that the effect below doesn't attach its listeners anew whenever the
   * frame moves; a computed value that stays equal notifies nobody.
   */
  private readonly isNeeded = computed(() => !!this.map());
  /** Position of the pointer on the page, from 0 to 1. */
  protected readonly pointer = signal<Point | undefined>(undefined);

  constructor() {
    effect((onCleanup) => {
      const surface = this.session.view.stage()?.canvas.upperCanvasEl;
      if (!surface || !this.isNeeded()) return;
      const follow = ({ offsetX, offsetY, type }: PointerEvent): void => {
        // Read at each movement, because the page may have been moved or zoomed since the
        // listeners were attached. With left at -200 and a width of 800, an offset of 200 gives x
        // = 0.5.
        const { left, top, width, height } = this.session.view.stage()!.pageBox();
        const at = { x: (offsetX - left) / width, y: (offsetY - top) / height };
        const isOnPage = type !== 'pointerleave' && at.x >= 0 && at.x <= 1 && at.y >= 0 && at.y <= 1;
        this.pointer.set(isOnPage ? at : undefined);
      };
      surface.addEventListener('pointermove', follow);
      surface.addEventListener('pointerleave', follow);
      onCleanup(() => {
        surface.removeEventListener('pointermove', follow);
        surface.removeEventListener('pointerleave', follow);
        this.pointer.set(undefined);
      });
    });
  }

  protected take(event: PointerEvent): void {
    event.preventDefault();
    // Capturing the pointer lets a drag go on outside the small map. It also tells follow() that a
    // button was pressed here, since mere hovering captures nothing.
    (event.currentTarget as Element).setPointerCapture(event.pointerId);
    this.show(event);
  }

  protected follow(event: PointerEvent): void {
    if ((event.currentTarget as Element).hasPointerCapture(event.pointerId)) this.show(event);
  }

  /** Centres the view on the place under the pointer. */
  private show({ currentTarget, clientX, clientY }: PointerEvent): void {
    const [map, stage] = [this.map(), this.session.view.stage()];
    if (!map || !stage) return;
    const corner = (currentTarget as Element).getBoundingClientRect();
    const { left, width, top, height } = map.seen;
    // Stage pixels per map pixel. A page 720 wide on a map of 180 gives 4. If the frame runs from
    // 45 to 135, its centre is 90; a press at 120 pans by (90 - 120) * 4 = -120, so the page moves
    // left and the pressed place reaches the centre.
    const scale = stage.pageBox().width / map.width;
    stage.panBy(
      (left + width / 2 - (clientX - corner.left)) * scale,
      (top + height / 2 - (clientY - corner.top)) * scale,
    );
  }
}
