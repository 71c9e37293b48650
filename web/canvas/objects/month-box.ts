import { FabricObject } from 'fabric';
import type { MonthGrid } from '#web/document/project';
import { hasHandles } from './chosen';

/** Draws a month with its corner at the origin. Lengths are in centimetres. */
export type MonthDrawing = (context: CanvasRenderingContext2D, grid: MonthGrid) => void;

/** A month on the canvas. The stage provides its drawing, because that depends on the page's place in the calendar. */
export class MonthBox extends FabricObject {
  static override type = 'MonthBox';
  declare record: MonthGrid;
  declare drawing?: MonthDrawing;

  constructor(record: MonthGrid) {
    super({ strokeWidth: 0, objectCaching: false });
    this.record = record;
  }

  override calcOCoords(): ReturnType<FabricObject['calcOCoords']> {
    return hasHandles(this) ? super.calcOCoords() : {};
  }

  override _render(context: CanvasRenderingContext2D): void {
    context.translate(-this.width / 2, -this.height / 2);
    this.drawing?.(context, this.record);
  }
}
