import { signal } from '@angular/core';
import type { Box, Point } from '#web/document/project';
import type { PageCanvas } from './page-canvas';

export interface Margins {
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
  readonly left: number;
  /** Centimetres around the page that are seen along with it. */
  readonly around?: number;
}

/** A place on the screen, as events of the pointer have it. */
export interface ScreenPoint {
  readonly clientX: number;
  readonly clientY: number;
}

/** How large the page is shown, and which part of it. Objects live in centimetres: the canvas's view alone knows pixels. */
export class PageInView {
  private zoom = 1;
  /** What lies in the middle of the canvas; missing while the whole page is seen. */
  private middle?: Point;
  private readonly place = signal<Box>({ left: 0, top: 0, width: 0, height: 0 });
  /** Where the page lies on the canvas, in pixels. */
  readonly box = this.place.asReadonly();

  constructor(
    private readonly canvas: PageCanvas,
    /** Room around the whole page, in pixels. */
    public margin: number | Margins = 0,
  ) {}

  /** The place on the page under a point of the screen, in centimetres. */
  placeUnder({ clientX, clientY }: ScreenPoint): Point {
    const corner = this.canvas.upperCanvasEl.getBoundingClientRect();
    const { left, top } = this.place();
    const zoom = this.canvas.getZoom();
    return { x: (clientX - corner.left - left) / zoom, y: (clientY - corner.top - top) / zoom };
  }

  /** Another page is seen from its middle. */
  centre(): void {
    this.middle = undefined;
  }

  /** 1 shows the whole page. What lies under a point of the screen stays there, or else the middle. Answers if it's news. */
  zoomTo(zoom: number, at?: ScreenPoint): boolean {
    if (zoom === this.zoom) return false;
    if (at) {
      const place = this.placeUnder(at);
      const middle = this.currentMiddle();
      const kept = this.zoom / zoom;
      this.middle = { x: place.x + (middle.x - place.x) * kept, y: place.y + (middle.y - place.y) * kept };
    }
    this.zoom = zoom;
    return true;
  }

  /** Moves a page that is larger than its place, by pixels. */
  panBy(across: number, down: number): void {
    const pixels = this.canvas.getZoom();
    const middle = this.currentMiddle();
    this.middle = { x: middle.x - across / pixels, y: middle.y - down / pixels };
  }

  private currentMiddle(): Point {
    const { page } = this.canvas;
    return this.middle ?? { x: (page?.width ?? 0) / 2, y: (page?.height ?? 0) / 2 };
  }

  /** Brings the canvas's view in line with zoom, place and room, after these or the size of the canvas have changed. */
  fit(): void {
    const { canvas, margin } = this;
    const { page, width, height } = canvas;
    if (!page) return;
    const free = leaveToPage(
      typeof margin === 'number' ? { top: margin, right: margin, bottom: margin, left: margin } : margin,
      { width, height },
    );
    const [across, down] = [width - free.left - free.right, height - free.top - free.bottom];
    const around = 2 * (free.around ?? 0);
    const whole = Math.min(across / (page.width + around), down / (page.height + around));
    const zoom = Math.max(whole, 0.01) * this.zoom;
    const wanted = this.currentMiddle();
    const middle = {
      x: within(wanted.x, page.width, across / zoom),
      y: within(wanted.y, page.height, down / zoom),
    };
    this.middle = this.zoom > 1 ? middle : undefined;
    // Whole pixels, so that the edge of the page is sharp.
    const left = Math.round(free.left + across / 2 - middle.x * zoom);
    const top = Math.round(free.top + down / 2 - middle.y * zoom);
    canvas.setViewportTransform([zoom, 0, 0, zoom, left, top]);
    this.place.set({ left, top, width: page.width * zoom, height: page.height * zoom });
  }
}

/** What floats around the page never takes most of a small place. */
function leaveToPage(
  margins: Margins,
  { width, height }: { readonly width: number; readonly height: number },
): Margins {
  // On a phone the arrows beside the page come as near as they can.
  const saved = Math.max(0, Math.min(margins.left, margins.right) - width / 8);
  const [left, right] = [margins.left - saved, margins.right - saved];
  const across = Math.min(1, (0.6 * width) / (left + right || 1));
  const down = Math.min(1, (0.45 * height) / (margins.top + margins.bottom || 1));
  return {
    ...margins,
    left: left * across,
    right: right * across,
    top: margins.top * down,
    bottom: margins.bottom * down,
  };
}

/** The middle of a part of the page that doesn't reach beyond its edges; of the whole where all of it can be seen. */
function within(middle: number, page: number, seen: number): number {
  return seen >= page ? page / 2 : Math.min(Math.max(middle, seen / 2), page - seen / 2);
}
