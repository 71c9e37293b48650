import { signal } from '@angular/core';
import type { Box, Point } from '#web/document/project';
import type { PageCanvas } from './page-canvas';

export interface Margins {
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
  readonly left: number;
  /** Centimetres around the page that stay visible with it. */
  readonly around?: number;
}

/** A point on the screen, as in pointer events. */
export interface ScreenPoint {
  readonly clientX: number;
  readonly clientY: number;
}

/** The zoom and the visible part of the page. Objects are in centimetres, only the canvas's view knows pixels. */
export class PageInView {
  private zoom = 1;
  /** The point of the page in the middle of the canvas. Missing while the whole page is visible. */
  private middle?: Point;
  private readonly place = signal<Box>({ left: 0, top: 0, width: 0, height: 0 });
  /** Where the page lies on the canvas, in pixels. */
  readonly box = this.place.asReadonly();

  constructor(
    private readonly canvas: PageCanvas,
    /** Space around the whole page, in pixels. */
    public margin: number | Margins = 0,
  ) {}

  /** The place on the page under a point of the screen, in centimetres. */
  placeUnder({ clientX, clientY }: ScreenPoint): Point {
    const corner = this.canvas.upperCanvasEl.getBoundingClientRect();
    const { left, top } = this.place();
    const zoom = this.canvas.getZoom();
    return { x: (clientX - corner.left - left) / zoom, y: (clientY - corner.top - top) / zoom };
  }

  /** Shows the middle of the page again, for example of a newly opened one. */
  centre(): void {
    this.middle = undefined;
  }

  /**
   * Sets the zoom. 1 shows the whole page. The place under the point `at` of the screen stays there, or else the middle
   * of the view. Returns whether the zoom has changed.
   */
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

  /** Scrolls a page that is larger than the canvas, by pixels. */
  panBy(across: number, down: number): void {
    const pixels = this.canvas.getZoom();
    const middle = this.currentMiddle();
    this.middle = { x: middle.x - across / pixels, y: middle.y - down / pixels };
  }

  private currentMiddle(): Point {
    const { page } = this.canvas;
    return this.middle ?? { x: (page?.width ?? 0) / 2, y: (page?.height ?? 0) / 2 };
  }

  /** Updates the canvas's view after a change of the zoom, the visible part, the margin or the canvas size. */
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
    // Whole pixels, so that the page has a sharp edge.
    const left = Math.round(free.left + across / 2 - middle.x * zoom);
    const top = Math.round(free.top + down / 2 - middle.y * zoom);
    canvas.setViewportTransform([zoom, 0, 0, zoom, left, top]);
    this.place.set({ left, top, width: page.width * zoom, height: page.height * zoom });
  }
}

/** Limits the margins, so that the controls around the page never take most of a small canvas. */
function leaveToPage(
  margins: Margins,
  { width, height }: { readonly width: number; readonly height: number },
): Margins {
  // On a phone, the arrows beside the page come as close to it as possible.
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

/** Limits the middle of the visible part to stay within the page. If the whole page is visible, returns its centre. */
function within(middle: number, page: number, seen: number): number {
  return seen >= page ? page / 2 : Math.min(Math.max(middle, seen / 2), page - seen / 2);
}
