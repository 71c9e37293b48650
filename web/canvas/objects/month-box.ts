import { FabricObject } from 'fabric';
import type { MonthGrid } from '#web/document/project';
import { hasHandles } from './chosen';

/** Draws a month's grid into a box whose corner is the origin; lengths in centimetres. */
export type MonthDrawing = (context: CanvasRenderingContext2D, grid: MonthGrid) => void;

/** A month grid on a canvas. What it draws depends on the page's place in the calendar, which the stage knows. */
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
