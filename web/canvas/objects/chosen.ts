import { Canvas, type FabricObject } from 'fabric';

/** Whether an object is the one that shows handles. To place handles takes longer than all else that a change sets. */
export const hasHandles = (object: FabricObject): boolean =>
  object.canvas instanceof Canvas && object.canvas.getActiveObject() === object;
