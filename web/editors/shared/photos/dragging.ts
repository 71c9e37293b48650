/** What can be dragged: what panels have, a photo that lies on another page, or a print. */
export type DragKind = 'image' | 'layout' | 'placed' | 'design' | 'resource' | 'print';

export interface Dragged {
  readonly kind: DragKind;
  /**
   * A photo's `Image`, the `ID` of a layout or a design, the `elementId` of what lies on a page, or a resource's record as
   * text.
   */
  readonly id: string;
}

const format = 'application/x-editor-tile';

/** Called when a tile is taken up. */
export function startDrag({ dataTransfer }: DragEvent, kind: DragKind, id: string): void {
  dataTransfer?.setData(format, JSON.stringify({ kind, id } satisfies Dragged));
  if (dataTransfer) dataTransfer.effectAllowed = 'copy';
}

export const isTile = ({ dataTransfer }: DragEvent): boolean => dataTransfer?.types.includes(format) ?? false;

export function draggedTile({ dataTransfer }: DragEvent): Dragged | undefined {
  const text = dataTransfer?.getData(format);
  return text ? (JSON.parse(text) as Dragged) : undefined;
}
