/*
 * Turns pointer drags and arrow keys into new crop boxes. The component doesn't store the box: it
 * reads `frame`, lets `moveFrame` or `pullFrame` work out the next one and emits that through
 * `cropped`, so the parent has to pass it back in for the drawing to follow. Between pointerdown
 * and pointerup, `held` keeps where the drag began. Coordinates are fractions of the host element,
 * which therefore has to cover exactly the picture.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, input, output } from '@angular/core';
import type { Box } from '#web/document/project';
import { type Corner, moveFrame, pullFrame } from './crop';

const corners: readonly Corner[] = [
  { x: 0, y: 0 },
  { x: 1, y: 0 },
  { x: 0, y: 1 },
  { x: 1, y: 1 },
];

const arrows: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
/**
 * Share of the picture's width or height that one key press moves the frame, so 0.01 is one
 * percent.
 */
const STEP = 0.01;

/** Frame over a whole picture that marks the part that will be visible. It can be moved, and resized at its corners. */
@Component({
  selector: 'app-crop-frame',
  template: `
    @let box = frame();
    <div class="shade">
      <div
        [style.left.%]="box.left * 100"
        [style.top.%]="box.top * 100"
        [style.width.%]="box.width * 100"
        [style.height.%]="box.height * 100"
      ></div>
    </div>
    <div
      class="frame"
      tabindex="0"
      role="group"
      [attr.aria-label]="label()"
      [style.left.%]="box.left * 100"
      [style.top.%]="box.top * 100"
      [style.width.%]="box.width * 100"
      [style.height.%]="box.height * 100"
      (pointerdown)="take($event)"
      (pointermove)="drag($event)"
      (pointerup)="held = undefined"
      (pointercancel)="held = undefined"
      (keydown)="step($event)"
    >
      @for (corner of corners; track corner) {
        <i
          [style.left.%]="corner.x * 100"
          [style.top.%]="corner.y * 100"
          [style.cursor]="corner.x === corner.y ? 'nwse-resize' : 'nesw-resize'"
          (pointerdown)="take($event, corner)"
        ></i>
      }
    </div>
  `,
  styles: `
    :host {
      position: absolute;
      touch-action: none;
    }
    /* Darkens what will be cropped. The shade ends at the edge of the picture. */
    .shade {
      position: absolute;
      inset: 0;
      overflow: hidden;
    }
    .shade div {
      position: absolute;
      box-shadow: 0 0 0 100vmax rgb(0 0 0 / 55%);
    }
    .frame {
      position: absolute;
      outline: 2px solid #fff;
      outline-offset: -1px;
      cursor: move;
    }
    .frame:focus-visible {
      outline-color: var(--select);
    }
    /* Lines at the thirds, as a guide for the composition. */
    .frame::before,
    .frame::after {
      content: '';
      position: absolute;
      inset: 0 33.33%;
      border: solid rgb(255 255 255 / 45%);
      border-width: 0 1px;
      pointer-events: none;
    }
    .frame::after {
      inset: 33.33% 0;
      border-width: 1px 0;
    }
    i {
      position: absolute;
      z-index: 1;
      width: 1.5rem;
      height: 1.5rem;
      translate: -50% -50%;
    }
    i::before {
      content: '';
      position: absolute;
      inset: 0.3125rem;
      border: 2px solid var(--select);
      border-radius: 50%;
      background: #fff;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CropFrame {
  /** Position and size relative to the picture, from 0 to 1. */
  readonly frame = input.required<Box>();
  /** The smallest width of the frame. */
  readonly least = input.required<number>();
  readonly label = input.required<string>();
  readonly cropped = output<Box>();
  protected readonly corners = corners;
  /**
   * The drag in progress, or undefined between drags. `from` is the frame as it was when grabbed,
   * `x` and `y` are where the pointer went down, and without a `corner` the whole frame moves.
   */
  protected held?: { readonly from: Box; readonly x: number; readonly y: number; readonly corner?: Corner };
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected take(event: PointerEvent, corner?: Corner): void {
    if (event.button) return;
    // The corners lie inside the frame. If the event went on to the frame, its own handler would
    // call `take` again without a corner, and the resize would become a move.
    event.stopPropagation();
    // With the pointer captured by the frame, moves and the release still arrive there when the
    // pointer has left it, also for a drag that began on a corner.
    (event.currentTarget as HTMLElement).closest('.frame')!.setPointerCapture(event.pointerId);
    this.held = { from: this.frame(), ...this.placeOf(event), corner };
  }

  protected drag(event: PointerEvent): void {
    if (!this.held) return;
    const { from, corner, ...start } = this.held;
    const { x, y } = this.placeOf(event);
    // Measured from the start of the drag and applied to `from`, not to the latest frame. Clamping
    // at an edge therefore doesn't add up, and the frame is back under the pointer as soon as the
    // pointer returns.
    const [across, down] = [x - start.x, y - start.y];
    if (!corner) return this.cropped.emit(moveFrame(from, across, down));
    // Where the corner was plus the movement, instead of the pointer's own place, so that a corner
    // grabbed off its centre doesn't jump.
    const to = { x: from.left + corner.x * from.width + across, y: from.top + corner.y * from.height + down };
    this.cropped.emit(pullFrame(from, corner, to, this.least()));
  }

  /** Moves the frame with the arrow keys, or resizes it with Shift and the arrow keys. */
  protected step(event: KeyboardEvent): void {
    const [across, down] = arrows[event.key] ?? [];
    // Other keys leave here before `preventDefault`, so Tab and Escape keep working.
    if (across === undefined || down === undefined) return;
    event.preventDefault();
    const frame = this.frame();
    if (!event.shiftKey) return this.cropped.emit(moveFrame(frame, across * STEP, down * STEP));
    // Right and up give 1 and enlarge the frame, left and down give -1 and shrink it. The height
    // grows in proportion, because `pullFrame` follows whichever direction asks for the larger
    // frame and would ignore a shrinking width alone. A frame of 0.4 by 0.2 is pulled to 0.41 by
    // 0.205.
    const grown = (across - down) * STEP;
    const to = {
      x: frame.left + frame.width + grown,
      y: frame.top + frame.height + (grown * frame.height) / frame.width,
    };
    this.cropped.emit(pullFrame(frame, { x: 1, y: 1 }, to, this.least()));
  }

  /**
   * Place of the pointer as a fraction of the host. It is below 0 or above 1 outside the picture,
   * which `moveFrame` and `pullFrame` limit.
   */
  private placeOf({ clientX, clientY }: PointerEvent) {
    const { left, top, width, height } = this.host.getBoundingClientRect();
    return { x: (clientX - left) / width, y: (clientY - top) / height };
  }
}
