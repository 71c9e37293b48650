import { DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** A finger held still for this long ticks photos. A finger that moves earlier scrolls. */
const HOLD_MS = 400;
const STILL_PX = 8;
/** Within this distance of an edge, the list scrolls under the finger. */
const EDGE_PX = 8;
const SCROLL_PX = 15;
const SCROLL_EVERY_MS = 30;

/** Ticks photos by holding a finger on one and moving it over others. Each photo has its name in `data-photo`. */
@Directive({
  selector: '[appHoldToTick]',
  host: {
    '(touchstart)': 'press($event)',
    '(touchmove)': 'move($event)',
    '(touchend)': 'end($event)',
    '(touchcancel)': 'end($event)',
    '(contextmenu)': 'isHeld && $event.preventDefault()',
  },
})
export class HoldToTick {
  /**
   * `held` emits the `Image` of the photo that the finger is held on, `reached` that of each photo it then moves to.
   */
  readonly held = output<string>();
  readonly reached = output<string>();
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private hold?: ReturnType<typeof setTimeout>;
  private scrolling?: ReturnType<typeof setInterval>;
  private finger = { x: 0, y: 0 };
  private last = '';
  protected isHeld = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  protected press({ touches }: TouchEvent): void {
    this.stop();
    const [finger, second] = touches;
    if (!finger || second) return;
    this.finger = { x: finger.clientX, y: finger.clientY };
    this.hold = setTimeout(() => {
      this.last = this.photoUnder();
      this.isHeld = !!this.last;
      if (!this.isHeld) return;
      navigator.vibrate?.(50);
      this.held.emit(this.last);
    }, HOLD_MS);
  }

  protected move(event: TouchEvent): void {
    const { clientX: x, clientY: y } = event.touches[0]!;
    if (!this.isHeld) {
      if (Math.max(Math.abs(x - this.finger.x), Math.abs(y - this.finger.y)) > STILL_PX) this.stop();
      return;
    }
    event.preventDefault();
    this.finger = { x, y };
    this.reach();
    this.scrollAtEdge();
  }

  protected end(event: Event): void {
    // Otherwise the photo under the finger would be clicked as well.
    if (this.isHeld && event.cancelable) event.preventDefault();
    this.stop();
  }

  private reach(): void {
    const photo = this.photoUnder();
    if (!photo || photo === this.last) return;
    this.last = photo;
    this.reached.emit(photo);
  }

  /** While the list scrolls, the finger may be outside of it. */
  private photoUnder(): string {
    const { left, right, top, bottom } = this.list.getBoundingClientRect();
    const x = Math.min(Math.max(this.finger.x, left + 1), right - 1);
    const y = Math.min(Math.max(this.finger.y, top + 1), bottom - 1);
    return document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-photo]')?.dataset['photo'] ?? '';
  }

  private scrollAtEdge(): void {
    const { top, bottom } = this.list.getBoundingClientRect();
    const by = this.finger.y < top + EDGE_PX ? -SCROLL_PX : this.finger.y > bottom - EDGE_PX ? SCROLL_PX : 0;
    clearInterval(this.scrolling);
    if (!by) return;
    this.scrolling = setInterval(() => {
      this.list.scrollBy(0, by);
      this.reach();
    }, SCROLL_EVERY_MS);
  }

  private stop(): void {
    clearTimeout(this.hold);
    clearInterval(this.scrolling);
    this.isHeld = false;
  }
}
