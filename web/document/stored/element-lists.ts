/*
 * Stores a project's lists of removed and changed design objects as XML and reads them back. A
 * missing list writes nothing and reads as `undefined`, while an empty one keeps its empty element
 * and reads as an empty array. Filters of changed objects go through the same pair of functions as
 * those of backgrounds.
 */
import type { Project, TrashElement, UsedElement } from '../project';
import { readFilters, writeFilters } from './filters';
import { type Reading, type Sheet, StoredNode } from './node';
import { escapeXml } from './xml';

/**
 * These serve both as property keys and as tag names when writing. `readElementLists` names each
 * one itself, so a new length has to be added there too.
 */
const lengths = ['cx', 'cy', 'w', 'h', 'iw', 'ih'] as const;

/** Writes the lists of a design's objects that were removed or changed. */
export const writeElementLists = ({ trashElements, usedElements }: Project): string =>
  (trashElements ? `<trashElements>${trashElements.map(writeTrash).join('')}</trashElements>` : '') +
  (usedElements ? `<usedElements>${usedElements.map(writeUsed).join('')}</usedElements>` : '');

const writeTrash = ({ type, name, ac }: TrashElement): string =>
  `<node type="${escapeXml(type)}">${ac ? `<ac>${escapeXml(ac)}</ac>` : ''}<name>${escapeXml(name)}</name></node>`;

const writeUsed = (element: UsedElement): string =>
  `<node><et>${escapeXml(element.et)}</et><name>${escapeXml(element.name)}</name>` +
  lengths.map((length) => `<${length}>${element[length]}</${length}>`).join('') +
  `<op>${escapeXml(element.op)}</op>${writeFilters(element.filters)}</node>`;

/**
 * `StoredNode` takes a sheet, but the entries of these lists are read without a place on a page,
 * so this one has no size.
 */
const nowhere: Sheet = { page: { kind: 'page', width: 0, height: 0 }, left: 0, width: 0 };

export function readElementLists(template: Element, reading: Reading): Pick<Project, 'trashElements' | 'usedElements'> {
  const nodes = (list: string): readonly StoredNode[] | undefined => {
    const found = template.getElementsByTagName(list)[0];
    return found && [...found.children].map((element) => new StoredNode(element, nowhere, reading));
  };
  return {
    trashElements: nodes('trashElements')?.map((node) => ({
      type: node.attribute('type') ?? '',
      name: node.text('name') ?? '',
      ac: node.text('ac'),
    })),
    usedElements: nodes('usedElements')?.map((node) => ({
      et: node.text('et') ?? '',
      name: node.text('name') ?? '',
      cx: node.number('cx'),
      cy: node.number('cy'),
      w: node.number('w'),
      h: node.number('h'),
      iw: node.number('iw'),
      ih: node.number('ih'),
      op: node.text('op') ?? '',
      filters: readFilters(node.list('filters', 'filter')),
    })),
  };
}
