import { toNumber } from './node';
import { escapeXml, plainNumber } from './xml';

export const attributes = (values: Readonly<Record<string, string | number | undefined>>): string =>
  Object.entries(values)
    .map(([name, value]) => (value === undefined ? '' : ` ${name}="${attribute(value)}"`))
    .join('');
const attribute = (value: string | number): string =>
  typeof value === 'number' ? plainNumber(value) : escapeXml(value);

export const childrenOf = (parent: Element | undefined, tag: string): readonly Element[] =>
  [...(parent?.children ?? [])].filter(({ tagName }) => tagName === tag);
/** The text of an attribute. `undefined` if it is missing or empty. */
export const attributeOf = (element: Element | undefined, name: string): string | undefined =>
  element?.getAttribute(name) || undefined;
/** The position of a node in the stacking order. Older documents have that of some months in another attribute. */
export const storedDepth = (node: Element): number =>
  toNumber(node.getAttribute('layer') ?? node.getAttribute('depth')) ?? 0;
export const numberOf = (element: Element | undefined, name: string): number =>
  toNumber(attributeOf(element, name)) ?? 0;
