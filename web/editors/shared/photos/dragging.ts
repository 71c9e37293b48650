/** What can be dragged onto a page: what panels have, or a photo that lies on another page. */
export type DragKind = 'image' | 'layout' | 'placed' | 'design' | 'resource';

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
