/** What can be dragged: tiles of panels, a photo on another page, or a print. */
export type DragKind = 'image' | 'layout' | 'placed' | 'design' | 'resource' | 'print';

export interface Dragged {
  readonly kind: DragKind;
  /**
   * The `Image` of a photo, the `ID` of a layout or a design, the `elementId` of an object on a page, or a resource as
   * JSON.
   */
  readonly id: string;
}

const format = 'application/x-editor-tile';

/** Called when the customer starts to drag a tile. */
export function startDrag({ dataTransfer }: DragEvent, kind: DragKind, id: string): void {
  dataTransfer?.setData(format, JSON.stringify({ kind, id } satisfies Dragged));
  if (dataTransfer) dataTransfer.effectAllowed = 'copy';
}

export const isTile = ({ dataTransfer }: DragEvent): boolean => dataTransfer?.types.includes(format) ?? false;

export function draggedTile({ dataTransfer }: DragEvent): Dragged | undefined {
  const text = dataTransfer?.getData(format);
  return text ? (JSON.parse(text) as Dragged) : undefined;
}
