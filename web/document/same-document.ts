/** Whether two stored documents have the same elements, attributes and texts, however each of them is formatted. */
export const isSameDocument = (one: string, other: string): boolean =>
  one === other || contentOf(one) === contentOf(other);

function contentOf(xml: string): string {
  const { documentElement } = new DOMParser().parseFromString(xml, 'application/xml');
  return documentElement.querySelector('parsererror') ? xml : partOf(documentElement);
}

function partOf(node: Node): string {
  if (!(node instanceof Element)) return (node.textContent ?? '').trim().replace(/\s+/g, ' ');
  const attributes = [...node.attributes].map(({ name, value }) => ` ${name}="${value}"`).toSorted();
  return `<${node.tagName}${attributes.join('')}>${[...node.childNodes].map(partOf).join('')}</>`;
}
