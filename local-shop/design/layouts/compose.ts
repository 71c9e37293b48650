export interface Box {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** Position of a photo or text in a composition. `leaf` is the letter of its shape. */
export interface Placed extends Box {
  readonly leaf: string;
}

/**
 * Width of a block as a function of its height: width = a × height + b. `b` accounts for the gaps, which have a fixed
 * size.
 */
interface Growth {
  readonly a: number;
  readonly b: number;
}

type Node = Growth & ({ readonly leaf: string } | { readonly isRow: boolean; readonly parts: readonly Node[] });

/** Aspect ratios (width / height) of landscape, portrait, square and very wide photos, and of texts. */
const shapes: Readonly<Record<string, number>> = { L: 1.42, P: 1 / 1.42, S: 1, W: 2.2, T: 4 };

const sum = <Entry>(list: readonly Entry[], of: (entry: Entry) => number): number =>
  list.reduce((total, entry) => total + of(entry), 0);

/**
 * Parses a composition such as "[P (L L)]". Parts in brackets are side by side, parts in parentheses below each other.
 */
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

/** Fills the whole box with the composition, which changes the shapes of the photos slightly. */
export const fill = (composition: string, box: Box, gap: number): Placed[] => place(parse(composition, gap), box, gap);

/**
 * Fits the composition into the box without changing the shapes of the photos. `left` and `top` are the shares (0 to 1)
 * of the remaining space on these sides.
 */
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

/**
 * Cuts a part out of a box: "t62" is the top 62 %, minus half a gap to the rest. "c" and "m" cut from the middle,
 * horizontally and vertically.
 */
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
