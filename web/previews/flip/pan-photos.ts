import { Directive, ElementRef, inject, input, signal } from '@angular/core';
import type { Page, Point } from '#web/document/project';
import type { Leaf } from './leaves';

/**
 * How an editor lets the customer move photos within their holders. Positions and distances are in centimetres of the
 * page.
 */
export interface PhotoDragging {
  /** Returns the ID of the photo at a position, if its holder hides a part of it. */
  photoAt(page: Page, place: Point): string | undefined;
  /** All moves with the same `gesture` count as one step. */
  move(photo: string, way: Point, gesture: object): void;
}

/** Lets the customer drag photos on a finished page, if the editor allows it. */
@Directive({
  selector: '[appPanPhotos]',
  host: {
    '[style.cursor]': 'cursor()',
    '(pointerdown)': 'take($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'taken = undefined',
    '(pointercancel)': 'taken = undefined',
  },
})
export class PanPhotos {
  readonly leaf = input.required<Leaf>({ alias: 'appPanPhotos' });
  readonly dragging = input<PhotoDragging>();
  protected readonly cursor = signal<'grab' | undefined>(undefined);
  protected taken?: { readonly photo: string; readonly gesture: object; last: Point };
  private readonly sheet = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected take(event: PointerEvent): void {
    const last = this.placeOf(event);
    const photo = event.button === 0 && this.dragging()?.photoAt(this.leaf().page, last);
    if (!photo) return;
    this.sheet.setPointerCapture(event.pointerId);
    this.taken = { photo, gesture: {}, last };
  }

  protected move(event: PointerEvent): void {
    const { taken } = this;
    const { x, y } = this.placeOf(event);
    if (!taken) return this.cursor.set(this.dragging()?.photoAt(this.leaf().page, { x, y }) ? 'grab' : undefined);
    this.dragging()?.move(taken.photo, { x: x - taken.last.x, y: y - taken.last.y }, taken.gesture);
    taken.last = { x, y };
  }

  private placeOf({ clientX, clientY }: PointerEvent): Point {
    const { part } = this.leaf();
    const { left, top, width } = this.sheet.getBoundingClientRect();
    const scale = part.width / width;
    return { x: part.left + (clientX - left) * scale, y: part.top + (clientY - top) * scale };
  }
}
