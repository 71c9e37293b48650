/** What panels have that can be dragged onto a page. */
export type DragKind = 'image' | 'layout';

export interface Dragged {
  readonly kind: DragKind;
  /** A photo's `Image`, or the `ID` of a layout. */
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
