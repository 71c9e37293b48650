/*
 * Connects the objects of a page with the modules that write and read each kind. `writeNode`
 * chooses a writer by the object's `elementType`, while `readNodes` chooses a reader by the stored
 * `type`, which uses other words. Reading also gives each object its depth and a key by which
 * copies on two halves can be matched.
 */
import type { PageObject } from '../project';
import { storedDepth } from './attributes';
import { readBackground, writeBackground } from './background';
import type { Found } from './halves';
import { readMonthGrid, writeMonthGrid } from './month-grid';
import { type NodePlace, type Reading, type Sheet, StoredNode, type WriteNode, type Writing } from './node';
import { readOrnament, writeClipart, writeOverlay } from './ornament';
import { readPhoto, writePhoto } from './photo';
import { readText, textDepth, writeText } from './text';

/**
 * The type demands a writer for each kind of object, so a new kind without one doesn't compile.
 */
const writers: { readonly [K in PageObject['elementType']]: WriteNode<Extract<PageObject, { elementType: K }>> } = {
  background: writeBackground,
  image: writePhoto,
  text: writeText,
  clipart: writeClipart,
  overlay: writeOverlay,
  'calendar-grid': writeMonthGrid,
};

/**
 * The cast is needed because the compiler can't see that the writer found under an object's own
 * kind accepts that object.
 */
export const writeNode = (object: PageObject, place: NodePlace, writing: Writing): string =>
  (writers[object.elementType] as WriteNode<PageObject>)(object, place, writing);

/** The positions in the stacking order that an object's nodes take. All backgrounds share the lowest. */
export function depthOf(object: PageObject): number {
  if (object.elementType === 'text') return textDepth(object);
  return object.elementType === 'background' ? 0 : 1;
}

type ReadNode = (node: StoredNode, boxes: ReadonlyMap<string, StoredNode>) => PageObject | undefined;

/**
 * Several stored types share a reader, which looks at the node again to tell them apart.
 */
const readers: Readonly<Record<string, ReadNode | undefined>> = {
  background: readBackground,
  image: readPhoto,
  text: readText,
  ornament: readOrnament,
  overlay: readOrnament,
  grid: readMonthGrid,
  'calendar-grid': readMonthGrid,
  calendarNode: readMonthGrid,
};

/** The content of a stored page. `boxes` are rectangles of texts: their boxes, and the strip along a spine. */
export interface FoundPage {
  readonly found: readonly Found[];
  readonly boxes: ReadonlyMap<string, StoredNode>;
}

export function readNodes(page: Element, sheet: Sheet, reading: Reading): FoundPage {
  const boxes = new Map<string, StoredNode>();
  const nodes: StoredNode[] = [];
  // All boxes are collected before any object is read, so a text finds its box even if that
  // follows later in the page. Of boxes with the same name, the last one counts.
  for (let element = page.firstElementChild; element; element = element.nextElementSibling) {
    const node = new StoredNode(element, sheet, reading);
    if (node.attribute('type') === 'rect') boxes.set(node.attribute('name') ?? '', node);
    else nodes.push(node);
  }
  const found = nodes.flatMap((node): Found[] => {
    const object = readers[node.attribute('type') ?? '']?.(node, boxes);
    // Nodes of an unknown type, and those that their reader rejects, are left out.
    if (!object) return [];
    return [{ object, depth: storedDepth(node.element), key: keyOf(object, node) }];
  });
  return { found, boxes };
}

function keyOf(object: PageObject, node: StoredNode): string | undefined {
  // The picture's name comes before a common id here, so halves of a spread match even if their
  // ids differ.
  if ('isSpread' in object && object.isSpread) return `${object.elementType} ${object.currentImageName}`;
  // The simple editor gives both copies of an object the same name. A `pageSide` of "S" also means both halves.
  const isCopied = node.reading.namesCopies && object.name && !/^[LR]$/.test(node.attribute('pageSide') ?? '');
  return node.attribute('commonObjectId') ?? (isCopied ? `${object.elementType} ${object.name}` : undefined);
}
