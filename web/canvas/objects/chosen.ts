import { Canvas, type FabricObject } from 'fabric';

/** Whether an object shows handles. Positioning handles takes longer than all other updates of a change together. */
export const hasHandles = (object: FabricObject): boolean =>
  object.canvas instanceof Canvas && object.canvas.getActiveObject() === object;
