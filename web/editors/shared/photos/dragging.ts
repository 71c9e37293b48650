/** What can be dragged onto a page: a photo or a layout of a panel, or a photo that lies on another page. */
export type DragKind = 'image' | 'layout' | 'placed';

export interface Dragged {
  readonly kind: DragKind;
  /** A photo's `Image`, the `ID` of a layout, or the `elementId` of what lies on a page. */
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
