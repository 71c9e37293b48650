import type { Mark } from '../calendar/marks';
import type { ProjectContext } from '../context';
import type { Box, Month, MonthGrid, MonthLook, Page, PageObject, Project, Text } from '../project';
import { escapeXml } from './xml';

/** Centimetres in a pixel of the known rules, which count 72 to the inch. */
export const PIXEL = 2.54 / 72;

/** What only setting a text tells: its lines, where each begins in what was typed, and a drawing of it. */
export interface TextLayout {
  readonly lines: readonly string[];
  readonly lineMap: Readonly<Record<number, { readonly line: number; readonly offset: number }>>;
  readonly svg: string;
  /** Where the drawing lies and where the colour behind it: each as the record says unless its lines need more room. */
  readonly place?: Box;
  readonly ground?: Box;
}

/** What the writers of all nodes of a document share. */
export interface Writing {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly isInpage: boolean;
  readonly texts: (text: Text) => TextLayout;
  /** In the form of the simple editor, instead of that of all others. */
  readonly isSimple: boolean;
  /** Calendar texts in two languages mark their grids. */
  readonly isBilingual: boolean;
  /** The month that each grid shows. */
  readonly months: ReadonlyMap<string, Month>;
  /** What a grid shows now; nothing where that can't be worked out. */
  readonly marks: (grid: MonthGrid) => readonly Mark[] | undefined;
}

/** What the readers of all nodes of a document share. */
export interface Reading {
  /** The simple editor's documents mean some values differently. */
  readonly isSimple: boolean;
  /** The simple editor itself wrote the document: it gives the copies on both halves of a spread only their name in common. */
  readonly namesCopies: boolean;
  /** Written by a program that didn't name the form of its documents yet. */
  readonly isOlder: boolean;
  readonly isBilingual: boolean;
  /** What a new text says until the customer types. */
  readonly newText: string;
  /** How the calendar's months are drawn. */
  readonly look?: MonthLook;
}

/** The printed sheet that a node belongs to: a whole page, or one half of a spread with its bleed. */
export interface Sheet {
  readonly page: Pick<Page, 'kind' | 'width' | 'height'>;
  readonly side?: 'left' | 'right';
  /** Where the sheet begins on the page, and so what its nodes count from. */
  readonly left: number;
  readonly width: number;
}

/** Where a node is written. */
export interface NodePlace {
  readonly sheet: Sheet;
  readonly depth: number;
  /** Written on both halves of a spread, so that readers can tell the copies. */
  readonly isCommon: boolean;
}

export type WriteNode<T extends PageObject> = (object: T, place: NodePlace, writing: Writing) => string;

/** The attributes that tie a node to others. */
export const ties = (object: PageObject, place: NodePlace): string =>
  (place.isCommon ? ` commonObjectId="${escapeXml(object.elementId)}"` : '') +
  (object.groupId ? ` groupId="${escapeXml(object.groupId)}"` : '');

const isFree = (object: PageObject): boolean =>
  !object.isContentLockedByDesign &&
  !object.isLockedByDesign &&
  object.mayContentBeUnlocked !== false &&
  object.mayBeUnlocked !== false &&
  object.hasHint === undefined;

/** The simple editor's documents are told by having no locks: there only what a design forbids is kept. */
export const lockChildren = (object: PageObject, { isInpage, isSimple }: Writing): string =>
  isSimple && isFree(object) ? '' : lockValues(object, isInpage);

const lockValues = (object: PageObject, isInpage: boolean): string =>
  `<cl>${object.isContentLockedByDesign ?? false}</cl><ol>${object.isLockedByDesign ?? false}</ol>` +
  `<acul>${object.mayContentBeUnlocked ?? true}</acul><aoul>${object.mayBeUnlocked ?? true}</aoul>` +
  (isInpage && object.hasHint !== undefined ? `<bda>${object.hasHint}</bda>` : '');

/** Opacity; a transparent object has none in the document. */
export const alphaChild = ({ opacity = 1 }: PageObject): string => (opacity ? `<alpha>${opacity}</alpha>` : '');

export const withoutHash = (colour = ''): string => escapeXml(colour.replaceAll('#', ''));
export const withHash = (colour: string): string => (/^[\da-f]{3,8}$/i.test(colour) ? `#${colour}` : colour);

/** A node as it was stored, its values read in one pass. */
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

  /** A value's text; nothing where it is missing or empty. */
  text(name: string): string | undefined {
    return this.values[name] || undefined;
  }

  number(name: string, otherwise = 0): number {
    return toNumber(this.values[name]) ?? otherwise;
  }

  /** A number that records leave out where it is the usual one. */
  unusual(name: string, usual: number): number | undefined {
    const value = toNumber(this.values[name]);
    return value === usual ? undefined : value;
  }

  /** Reads a yes or no: editors wrote mirroring as 1 and as -1, and truth in several words. */
  flag(name: string): boolean | undefined {
    return /^(1|-1|true|yes)$/i.test(this.values[name] ?? '') || undefined;
  }

  /** The elements inside a value that is a list. */
  list(name: string, tag: string): readonly Element[] {
    if (this.values[name] === undefined) return [];
    return [...this.element.getElementsByTagName(tag)];
  }
}

export function toNumber(text: string | null | undefined): number | undefined {
  const value = text ? Number.parseFloat(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

/** What every kind of object has, but for its place. */
export function readCommon(node: StoredNode, owner: 'user' | 'admin') {
  // The word "true" alone locks; the word "false" alone forbids unlocking.
  const locks = (name: string): true | undefined => node.text(name) === 'true' || undefined;
  const forbids = (name: string): false | undefined => (node.text(name) === 'false' ? false : undefined);
  const stored = node.attribute('owner');
  return {
    elementId: node.attribute('commonObjectId') ?? crypto.randomUUID(),
    name: node.text('name') ?? node.attribute('name') ?? '',
    angle: 0,
    // Writers leave the value out for a transparent object.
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
