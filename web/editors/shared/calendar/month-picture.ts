import { ChangeDetectionStrategy, Component, effect, type ElementRef, input, viewChild } from '@angular/core';
import { drawMarks } from '#web/canvas/objects/month-grid';
import type { Mark } from '#web/document/calendar/marks';
import type { Size } from '#web/document/project';

/** A month seen small. */
@Component({
  selector: 'app-month-picture',
  template: '<canvas #surface></canvas>',
  styles: ':host, canvas { display: block; width: 100% }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthPicture {
  readonly marks = input.required<readonly Mark[]>();
  /** Of the month, in centimetres. */
  readonly size = input.required<Size>();
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  constructor() {
    effect(() => {
      const canvas = this.surface().nativeElement;
      const { width, height } = this.size();
      const scale = WIDTH_PX / width;
      canvas.width = WIDTH_PX;
      canvas.height = Math.round(height * scale);
      const context = canvas.getContext('2d')!;
      context.scale(scale, scale);
      drawMarks(context, this.marks());
    });
  }
}

/** Enough for a tile on a fine screen. */
const WIDTH_PX = 560;
