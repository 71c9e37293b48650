export interface Box {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** Where a photo of a composition lies, and which shape it wants. */
export interface Placed extends Box {
  readonly leaf: string;
}

/** How the width of a block follows from its height: width = a × height + b. Gaps keep their size, so that b isn't 0. */
interface Growth {
  readonly a: number;
  readonly b: number;
}

type Node = Growth & ({ readonly leaf: string } | { readonly isRow: boolean; readonly parts: readonly Node[] });

/** Width over height: landscape, portrait, square and very wide photos, and a place for text. */
const shapes: Readonly<Record<string, number>> = { L: 1.42, P: 1 / 1.42, S: 1, W: 2.2, T: 4 };

const sum = <Entry>(list: readonly Entry[], of: (entry: Entry) => number): number =>
  list.reduce((total, entry) => total + of(entry), 0);

/** Reads "[P (L L)]": [beside each other], (one below the other). */
function parse(text: string, gap: number): Node {
  const marks = text.match(/[[\]()]|\w/g) ?? [];
  const read = (): Node => {
    const mark = marks.shift()!;
    if (mark !== '[' && mark !== '(') return { leaf: mark, a: shapes[mark]!, b: 0 };
    const parts: Node[] = [];
    while (marks[0] !== ']' && marks[0] !== ')') parts.push(read());
    marks.shift();
    const gaps = (parts.length - 1) * gap;
    if (mark === '[') return { isRow: true, parts, a: sum(parts, ({ a }) => a), b: sum(parts, ({ b }) => b) + gaps };
    const a = 1 / sum(parts, (part) => 1 / part.a);
    return { isRow: false, parts, a, b: a * (sum(parts, (part) => part.b / part.a) - gaps) };
  };
  return read();
}

/** Stretches the photos a little, so that the block fills the box. */
export const fill = (composition: string, box: Box, gap: number): Placed[] => place(parse(composition, gap), box, gap);

/** Keeps every photo's shape; what is left of the box goes to the sides, by shares from 0 to 1. */
export function fit(composition: string, box: Box, gap: number, left: number, top: number): Placed[] {
  const node = parse(composition, gap);
  const h = Math.min(box.h, (box.w - node.b) / node.a);
  const w = node.a * h + node.b;
  return place(node, { x: box.x + (box.w - w) * left, y: box.y + (box.h - h) * top, w, h }, gap);
}

function place(node: Node, box: Box, gap: number): Placed[] {
  if ('leaf' in node) return [{ leaf: node.leaf, ...box }];
  const { isRow, parts } = node;
  const wanted = parts.map(({ a, b }) => Math.max(0.1, isRow ? a * box.h + b : (box.w - b) / a));
  const scale = ((isRow ? box.w : box.h) - (parts.length - 1) * gap) / sum(wanted, (size) => size);
  let at = isRow ? box.x : box.y;
  return parts.flatMap((part, index) => {
    const size = wanted[index]! * scale;
    const placed = place(part, isRow ? { ...box, x: at, w: size } : { ...box, y: at, h: size }, gap);
    at += size + gap;
    return placed;
  });
}

/** A share of a box: "t62" is the top 62 %, less half a gap where the rest begins; c and m are its middle. */
export function cut(box: Box, step: string, gap: number): Box {
  const side = step[0]!;
  const share = Number(step.slice(1)) / 100;
  const from = { t: 0, l: 0, b: 1, r: 1, c: 0.5, m: 0.5 }[side]!;
  const less = side === 'c' || side === 'm' ? 0 : gap / 2;
  if ('tbm'.includes(side)) {
    const h = box.h * share - less;
    return { ...box, y: box.y + (box.h - h) * from, h };
  }
  const w = box.w * share - less;
  return { ...box, x: box.x + (box.w - w) * from, w };
}
