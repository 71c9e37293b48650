/**
 * Parses lines of lightly marked text into a tree of nodes. richText decides the kind of each line
 * by its first two characters and passes the rest to inline, which splits it into text, bold and
 * link nodes.
 */
export type RichText = Record<string, unknown>[];

/** Converts the marks of a text to nodes of the content server. `resolve` returns the address of a page. */
export function richText(text: string, resolve: (page: string) => string): RichText {
  const nodes: RichText = [];
  for (const line of text.split('\n')) {
    if (line.startsWith('# ')) {
      nodes.push({ type: 'heading', level: 3, children: inline(line.slice(2), resolve) });
    } else if (line.startsWith('- ')) {
      const item = { type: 'list-item', children: inline(line.slice(2), resolve) };
      const last = nodes.at(-1);
      // An item joins the list if that is the last node. Empty lines add no node, so they don't
      // end a list.
      if (last?.type === 'list') (last.children as RichText).push(item);
      else nodes.push({ type: 'list', format: 'unordered', children: [item] });
    } else if (line) {
      nodes.push({ type: 'paragraph', children: inline(line, resolve) });
    }
  }
  return nodes;
}

export const heading = (text: string, level: number): RichText => [
  { type: 'heading', level, children: [{ type: 'text', text }] },
];

/** Splits a line at **bold** words and [links](address). */
function inline(line: string, resolve: (page: string) => string): RichText {
  // The last alternative takes a lone * or [ as text, so unpaired marks survive: "2 * 3" gives "2
  // ", "*" and " 3".
  return [...line.matchAll(/\*\*(.+?)\*\*|\[(.+?)\]\((.+?)\)|([^*[]+|[*[])/g)].map(
    ([, bold, words, address, plain]) => {
      if (bold) return { type: 'text', text: bold, bold: true };
      if (!words) return { type: 'text', text: plain };
      const url = address!.startsWith('@') ? resolve(address!.slice(1)) : address;
      return { type: 'link', url, children: [{ type: 'text', text: words }] };
    },
  );
}
