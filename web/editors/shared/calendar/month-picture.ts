/*
 * Draws the marks of a month on a canvas of fixed pixel width, which the styles stretch to the
 * width of its container. The effect draws everything again when the marks or the size change.
 */
import { ChangeDetectionStrategy, Component, effect, type ElementRef, input, viewChild } from '@angular/core';
import { drawMarks } from '#web/canvas/objects/month-grid';
import type { Mark } from '#web/document/calendar/marks';
import type { Size } from '#web/document/project';

/** Small preview of a month. */
@Component({
  selector: 'app-month-picture',
  template: '<canvas #surface></canvas>',
  styles: ':host, canvas { display: block; width: 100% }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthPicture {
  readonly marks = input.required<readonly Mark[]>();
  /** Size of the month in centimetres. */
  readonly size = input.required<Size>();
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  constructor() {
    effect(() => {
      const canvas = this.surface().nativeElement;
      const { width, height } = this.size();
      // Pixels per centimetre: a month of 20 by 15 cm gets a scale of 28 and a canvas of 560 by
      // 420.
      const scale = WIDTH_PX / width;
      // Setting the width also clears the canvas and resets its transform, so the scale below
      // doesn't add up over several runs.
      canvas.width = WIDTH_PX;
      canvas.height = Math.round(height * scale);
      const context = canvas.getContext('2d')!;
      context.scale(scale, scale);
      drawMarks(context, this.marks());
    });
  }
}

/** Sharp enough for a tile on a high-resolution screen. */
const WIDTH_PX = 560;
