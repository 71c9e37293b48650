import { type Box, cut, fill, fit } from './compose';
import { coverOf, type Format, formats } from './formats';

/** The elements of a page in the format of the editors, in centimetres from the corner of the bleed. */
export interface PageLayout {
  readonly page: { readonly w: number; readonly h: number; readonly b: number; readonly s: number };
  readonly elements: readonly Element[];
}

type Element = Box & { readonly type: 'image' | 'text' | 'Grid' } & Readonly<Record<string, unknown>>;
type Part = Box & { readonly type: Element['type']; readonly calendarType?: string; readonly r?: number };

const isSame = (one: number, other: number): boolean => Math.abs(one - other) < 0.01;
const round = (value: number): number => Math.round(value * 100) / 100;
const books: readonly (Format | undefined)[] = [formats.BOOK_SQ, formats.BOOK_LS, formats.BOOK_PT];

/**
 * Applies a line of `layouts.txt` to a page of the given format. Returns null if the format would crop the photos too
 * much. `type` is "page" or a side of a cover, such as "hardcover-front".
 */
export function pageLayout(format: Format, type: string, blocks: readonly string[], grid: string): PageLayout | null {
  const areas = areasOf(format, type);
  const { size, cover } = areas;
  const parts: Part[] = [];
  for (const block of blocks) {
    const [, area, path = '', how, align = '', turn = 0, content = ''] =
      /^(\w+)(?:\/(\S+))? ([=~])(\w*)(?:@(-?\d+))? (.*)$/.exec(block)!;
    // Photos that extend into the bleed have smaller gaps.
    const gap = area === 'full' && !path.includes('-') ? size.gap * 0.6 : size.gap;
    let box = areas[area as 'full' | 'page' | 'calm' | 'both'];
    for (const step of path.match(/[a-z]\d+|-/g) ?? []) box = step === '-' ? areas.inset(box) : cut(box, step, gap);

    if (content === 'T') parts.push({ type: 'text', ...box });
    else if (content === 'Y') parts.push(...yearOf(box, size.gap * 2));
    else if (/^G\w?$/.test(content)) parts.push({ type: 'Grid', calendarType: grid, ...box });
    else {
      const left = align.includes('l') ? 0 : align.includes('r') ? 1 : 0.5;
      const top = align.includes('t') ? 0 : align.includes('b') ? 1 : 0.5;
      for (const { leaf, ...photo } of how === '=' ? fill(content, box, gap) : fit(content, box, gap, left, top)) {
        const ratio = photo.w / photo.h;
        if (leaf === 'L' && (ratio < 1 || ratio > 2.1)) return null;
        if (leaf === 'P' && (ratio >= 1 || ratio < 0.45)) return null;
        parts.push({ type: 'image', r: Number(turn), ...photo });
      }
    }
  }
  const { width, height, bleed } = size;
  return {
    page: { w: cover ? 2 * width : width, h: height, b: bleed, s: cover?.spine ?? 0 },
    elements: parts.map(element),
  };
}

/** The areas that a layout can fill. Only books have a flat cover; for other products, the cover is a page. */
function areasOf(format: Format, type: string) {
  const kind = /^(hardcover|softcover)-/.exec(type)?.[1] as 'hardcover' | 'softcover' | undefined;
  const cover = kind && books.includes(format) ? coverOf(format, kind) : undefined;
  const size: Format = cover ?? format;
  const { width, height, bleed, margin } = size;
  const isFront = type.endsWith('-front');
  const hinge = cover?.hinge ?? 0;
  const start = cover && isFront ? bleed + width + cover.spine : 0;
  // A side of a cover bleeds on three edges only.
  const full: Box = { x: start, y: 0, w: cover ? width + bleed : width + 2 * bleed, h: height + 2 * bleed };
  const inside = (border: number): Box => ({
    x: (start || bleed) + border + (isFront ? hinge : 0),
    y: bleed + border,
    w: width - 2 * border - hinge,
    h: height - 2 * border,
  });
  /** Shrinks a box: by the whole margin at a trim edge, by less beside another part of the page. */
  const inset = (box: Box): Box => {
    const edge = (at: number, limit: number, sign: 1 | -1) =>
      isSame(at, limit) ? limit + sign * (bleed + margin) : at + sign * margin * 0.75;
    const x = cover && isFront && isSame(box.x, full.x) ? full.x + margin + hinge : edge(box.x, full.x, 1);
    const y = edge(box.y, full.y, 1);
    return { x, y, w: edge(box.x + box.w, full.x + full.w, -1) - x, h: edge(box.y + box.h, full.y + full.h, -1) - y };
  };
  /** Both pages of a spread, across the fold. */
  const both: Box = { ...full, w: 2 * width + 2 * bleed };
  return { size, cover, full, both, page: inside(margin), calm: inside(margin * 2), inset };
}

/** Twelve small months in rows of three. */
const yearOf = (box: Box, gap: number): Part[] =>
  Array.from({ length: 12 }, (_, month) => {
    const [w, h] = [(box.w - 2 * gap) / 3, (box.h - 3 * gap) / 4];
    const [x, y] = [box.x + (month % 3) * (w + gap), box.y + Math.floor(month / 3) * (h + gap)];
    return { type: 'Grid', calendarType: 'MIN_DaysOnTop', x, y, w, h };
  });

function element({ type, calendarType, r = 0, x, y, w, h }: Part, index: number, all: readonly Part[]): Element {
  const size = { w: round(round(x + w) - round(x)), h: round(round(y + h) - round(y)) };
  const box = { type, x: round(x), y: round(y), ...size, r, zIndex: index + 1 };
  if (type === 'image') {
    const number = all.slice(0, index + 1).filter((each) => each.type === 'image').length;
    return { ...box, sn: String(number), ol: true, cl: false, aoul: true, acul: true };
  }
  if (type === 'Grid')
    return { ...box, calendarType, sundayColor: '', sunday2Color: '', holidayColor: '', dateColor: '' };
  return { ...box, f: 'InstrumentSans-Regular', fs: h > 3 ? 24 : 14, fc: '1c1c1c' };
}
