import { Directive, ElementRef, inject } from '@angular/core';
import { isField, isInUseElsewhere } from '../commands/keys';
import { ProjectSession } from '../project-session';
import { zoomBy } from './zooming';

/** Pixels per line. The wheel may report its movement in pixels, in lines, or in whole views. */
const LINE = 16;

/** Zooms with the mouse wheel. Moves an enlarged page with the wheel, or by dragging while the space bar is held. */
@Directive({
  selector: '[appLookAround]',
  host: {
    '(wheel)': 'wheel($event)',
    '(document:keydown.space)': 'space($any($event))',
    '(document:keyup.space)': 'release()',
    '(document:click)': 'clicked($event)',
    '(document:focusin)': 'pressed = undefined',
    '(window:blur)': 'release()',
  },
})
export class LookAround {
  private readonly session = inject(ProjectSession);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private isHeld = false;
  /**
   * The button that was clicked last, as long as it has the focus. The space bar then moves the page instead of
   * pressing the button again, because the mouse is back on the page.
   */
  protected pressed?: Element | null;

  constructor() {
    // Captures the press before the canvas treats it as one on an object.
    this.host.addEventListener('pointerdown', (event) => this.take(event), { capture: true });
    for (const kind of ['mousedown', 'touchstart'])
      this.host.addEventListener(kind, (event) => this.isHeld && event.stopPropagation(), { capture: true });
  }

  protected wheel(event: WheelEvent): void {
    const { session } = this;
    const stage = session.view.mode() === 'page' && session.view.stage();
    if (!stage || (event.target as Element).closest('.dropdown-menu')) return;
    const unit = [1, LINE, this.host.clientHeight][event.deltaMode] ?? 1;
    if (event.ctrlKey || event.metaKey) {
      event.preventDefault();
      zoomBy(session, Math.exp(-event.deltaY * unit * 0.0015), event);
    } else if (session.view.zoom() > 1) {
      event.preventDefault();
      stage.panBy(-event.deltaX * unit, -event.deltaY * unit);
    }
  }

  protected clicked({ detail }: MouseEvent): void {
    // A click from the keyboard has a count of 0.
    this.pressed = detail ? document.activeElement : undefined;
  }

  protected space(event: KeyboardEvent): void {
    const target = event.target === this.pressed && !isField(event.target) ? document.body : event.target;
    const isTaken = isInUseElsewhere({ target, key: event.key });
    if (this.session.view.zoom() === 1 || this.session.view.mode() !== 'page' || isTaken) return;
    event.preventDefault();
    this.isHeld = true;
    this.host.classList.add('is-panned');
  }

  protected release(): void {
    this.isHeld = false;
    this.host.classList.remove('is-panned');
  }

  private take(event: PointerEvent): void {
    if (!this.isHeld || event.button !== 0) return;
    event.preventDefault();
    event.stopPropagation();
    const end = new AbortController();
    const move = ({ movementX, movementY }: PointerEvent) => this.session.view.stage()?.panBy(movementX, movementY);
    addEventListener('pointermove', move, { signal: end.signal });
    for (const kind of ['pointerup', 'pointercancel'])
      addEventListener(kind, () => end.abort(), { signal: end.signal });
  }
}
