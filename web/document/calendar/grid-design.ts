import type { CalendarGridTemplate, GridNode } from '#web/api/records/layout';

/** Texts and places in a cell of one kind. */
type CellKind = 'Day' | 'Day_sunday' | 'date' | 'date_sunday' | 'Holiday' | 'Event';

/** How a month looks, as the shop describes it: places and sizes in percent. */
export interface GridDesign extends Pick<CalendarGridTemplate['node'], 'grid' | 'colCount' | 'rowCount' | 'dayPos'> {
  /** Weeks stand below each other. Otherwise the first cell is the month's first day. */
  readonly hasWeeks: boolean;
  readonly titles: readonly GridNode[];
  readonly cells: Readonly<Partial<Record<CellKind, readonly GridNode[]>>>;
}

/** Designs by their code; the one for two languages has "_multi" behind it. */
export type GridDesigns = ReadonlyMap<string, GridDesign>;

/** Reads a design from the shop's text; nothing where it can't be read. */
export function readGridDesign(json: string): GridDesign | undefined {
  try {
    const { node } = JSON.parse(json) as CalendarGridTemplate;
    const cells = node.cell as readonly { readonly type?: string; readonly node: readonly GridNode[] }[];
    return {
      grid: node.grid,
      colCount: Number(node.colCount) || 7,
      rowCount: Number(node.rowCount) || 7,
      dayPos: node.dayPos,
      hasWeeks: node.prio !== 'date',
      titles: node.node,
      cells: Object.fromEntries(cells.map((cell) => [cell.type, cell.node])),
    };
  } catch {
    return undefined;
  }
}

const families = ['DaysOnLeft', 'DaysOnTop'];

/** The design of that code, or the one most like it when the shop no longer has it. */
export function designOf(designs: GridDesigns, code: string, isBilingual: boolean): GridDesign | undefined {
  const found = (isBilingual && designs.get(`${code}_multi`)) || designs.get(code);
  if (found) return found;
  const family = families.find((name) => code.includes(name)) ?? '';
  const alike = [...designs.keys()].filter((each) => each.includes(family) && each.endsWith('_multi') === isBilingual);
  return designs.get(alike.find((each) => each.startsWith(code.slice(0, 3))) ?? alike[0] ?? '');
}
