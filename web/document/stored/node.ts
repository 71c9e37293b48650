import type { Mark } from '../calendar/marks';
import type { ProjectContext } from '../context';
import type { Box, Month, MonthGrid, MonthLook, Page, PageObject, Project, Text } from '../project';
import { escapeXml } from './xml';

/** Centimetres in a pixel of the stored documents, which have 72 pixels per inch. */
export const PIXEL = 2.54 / 72;

/** A text's layout: its lines, the position in the typed text where each begins, and a drawing. */
export interface TextLayout {
  readonly lines: readonly string[];
  readonly lineMap: Readonly<Record<number, { readonly line: number; readonly offset: number }>>;
  readonly svg: string;
  /** The boxes of the drawing and of the colour behind it, where the lines need more room than the text's own box. */
  readonly place?: Box;
  readonly ground?: Box;
}

/** The data that the writers of all nodes share. */
export interface Writing {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly isInpage: boolean;
  readonly texts: (text: Text) => TextLayout;
  /** Whether to write the form of the simple editor instead of that of all others. */
  readonly isSimple: boolean;
  /** The calendar has texts in two languages, which the codes of its grids show. */
  readonly isBilingual: boolean;
  /** The month that each grid shows. */
  readonly months: ReadonlyMap<string, Month>;
  /** Returns what a grid shows. `undefined` if the month can't be drawn. */
  readonly marks: (grid: MonthGrid) => readonly Mark[] | undefined;
}

/** The data that the readers of all nodes share. */
export interface Reading {
  /** The document has the form of the simple editor, in which some values have another meaning. */
  readonly isSimple: boolean;
  /** The simple editor itself wrote the document. Copies on both halves of a spread only share their name. */
  readonly namesCopies: boolean;
  /** A program wrote the document that didn't state the form of its documents yet. */
  readonly isOlder: boolean;
  readonly isBilingual: boolean;
  /** The placeholder of new texts. */
  readonly newText: string;
  /** The look of the calendar's months, if the program draws them. */
  readonly look?: MonthLook;
}

/** The printed sheet that a node belongs to: a whole page, or one half of a spread with its bleed. */
export interface Sheet {
  readonly page: Pick<Page, 'kind' | 'width' | 'height'>;
  readonly side?: 'left' | 'right';
  /** The left edge of the sheet on the page. The positions of its nodes are relative to it. */
  readonly left: number;
  readonly width: number;
}

/** Where a node is written. */
export interface NodePlace {
  readonly sheet: Sheet;
  readonly depth: number;
  /** Written on both halves of a spread. Both copies get the same id, so that readers recognise them. */
  readonly isCommon: boolean;
}

export type WriteNode<T extends PageObject> = (object: T, place: NodePlace, writing: Writing) => string;

/** The attributes that connect a node with its copy and with its group. */
export const linkAttributes = (object: PageObject, place: NodePlace): string =>
  (place.isCommon ? ` commonObjectId="${escapeXml(object.elementId)}"` : '') +
  (object.groupId ? ` groupId="${escapeXml(object.groupId)}"` : '');

const isFree = (object: PageObject): boolean =>
  !object.isContentLockedByDesign &&
  !object.isLockedByDesign &&
  object.mayContentBeUnlocked !== false &&
  object.mayBeUnlocked !== false &&
  object.hasHint === undefined;

/** Documents without locks are recognised as the simple editor's, so these only store a design's locks. */
export const lockChildren = (object: PageObject, { isInpage, isSimple }: Writing): string =>
  isSimple && isFree(object) ? '' : lockValues(object, isInpage);

const lockValues = (object: PageObject, isInpage: boolean): string =>
  `<cl>${object.isContentLockedByDesign ?? false}</cl><ol>${object.isLockedByDesign ?? false}</ol>` +
  `<acul>${object.mayContentBeUnlocked ?? true}</acul><aoul>${object.mayBeUnlocked ?? true}</aoul>` +
  (isInpage && object.hasHint !== undefined ? `<bda>${object.hasHint}</bda>` : '');

/** The opacity of an object. A transparent object has no such value in the document. */
export const alphaChild = ({ opacity = 1 }: PageObject): string => (opacity ? `<alpha>${opacity}</alpha>` : '');

export const withoutHash = (colour = ''): string => escapeXml(colour.replaceAll('#', ''));
export const withHash = (colour: string): string => (/^[\da-f]{3,8}$/i.test(colour) ? `#${colour}` : colour);

/** A stored node, whose values are read in one pass. */
export class StoredNode {
  private readonly values: Record<string, string | undefined> = {};

  constructor(
    readonly element: Element,
    readonly sheet: Sheet,
    readonly reading: Reading,
  ) {
    for (let child = element.firstElementChild; child; child = child.nextElementSibling)
      this.values[child.tagName] = child.textContent;
  }

  attribute(name: string): string | undefined {
    return this.element.getAttribute(name) || undefined;
  }

  /** The text of a value. `undefined` if it is missing or empty. */
  text(name: string): string | undefined {
    return this.values[name] || undefined;
  }

  number(name: string, otherwise = 0): number {
    return toNumber(this.values[name]) ?? otherwise;
  }

  /** A number, or `undefined` if it has its usual value. */
  unusual(name: string, usual: number): number | undefined {
    const value = toNumber(this.values[name]);
    return value === usual ? undefined : value;
  }

  /** Reads a yes or no. Editors have written mirroring as 1 and as -1, and `true` in several words. */
  flag(name: string): boolean | undefined {
    return /^(1|-1|true|yes)$/i.test(this.values[name] ?? '') || undefined;
  }

  /** The elements in a value that is a list. */
  list(name: string, tag: string): readonly Element[] {
    if (this.values[name] === undefined) return [];
    return [...this.element.getElementsByTagName(tag)];
  }
}

export function toNumber(text: string | null | undefined): number | undefined {
  const value = text ? Number.parseFloat(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

/** Reads the properties that all kinds of objects have, except for their place. */
export function readCommon(node: StoredNode, owner: 'user' | 'admin') {
  // Only the word "true" locks, and only the word "false" forbids unlocking.
  const locks = (name: string): true | undefined => node.text(name) === 'true' || undefined;
  const forbids = (name: string): false | undefined => (node.text(name) === 'false' ? false : undefined);
  const stored = node.attribute('owner');
  return {
    elementId: node.attribute('commonObjectId') ?? crypto.randomUUID(),
    name: node.text('name') ?? node.attribute('name') ?? '',
    angle: 0,
    // Writers leave out the value of a transparent object.
    opacity: node.unusual('alpha', 1) ?? (node.text('alpha') ? undefined : 0),
    flipX: node.flag('flipH'),
    flipY: node.flag('flipV'),
    owner: stored === 'admin' || stored === 'user' ? stored : owner,
    groupId: node.attribute('groupId'),
    isLocked: node.attribute('isLocked') === 'true' || undefined,
    isContentLocked: node.attribute('isEditLocked') === 'true' || undefined,
    isLockedByDesign: locks('ol'),
    isContentLockedByDesign: locks('cl'),
    mayBeUnlocked: forbids('aoul'),
    mayContentBeUnlocked: forbids('acul'),
    hasHint: node.text('bda') ? node.text('bda') !== 'false' : undefined,
  };
}
