/** Whether the fields of a record contain all words of a search, in any order and upper or lower case. */
export function hasWords(fields: readonly string[], search: string): boolean {
  const text = fields.join('\n').toLowerCase();
  return search
    .toLowerCase()
    .split(/[\s,]+/)
    .every((word) => text.includes(word));
}
