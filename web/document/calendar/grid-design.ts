import type { CalendarGridTemplate, GridNode } from '#web/api/records/layout';

/** The kinds of cells in a design. */
type CellKind = 'Day' | 'Day_sunday' | 'date' | 'date_sunday' | 'Holiday' | 'Event';

/** The design of a month as the shop describes it. Positions and sizes are in percent. */
export interface GridDesign extends Pick<CalendarGridTemplate['node'], 'grid' | 'colCount' | 'rowCount' | 'dayPos'> {
  /** The days are arranged in weeks. Otherwise the first cell is the first day of the month. */
  readonly hasWeeks: boolean;
  readonly titles: readonly GridNode[];
  readonly cells: Readonly<Partial<Record<CellKind, readonly GridNode[]>>>;
}

/** Designs by their code. The code of a bilingual design ends with "_multi". */
export type GridDesigns = ReadonlyMap<string, GridDesign>;

/** Reads a design from the shop's JSON. `undefined` if it is invalid. */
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

/** The code of a design, or of the most similar one if the shop no longer has it. */
export function presentCode(designs: GridDesigns, code: string, isBilingual: boolean): string {
  const found = [isBilingual ? `${code}_multi` : code, code].find((each) => designs.has(each));
  if (found) return found;
  const family = families.find((name) => code.includes(name)) ?? '';
  const alike = [...designs.keys()].filter((each) => each.includes(family) && each.endsWith('_multi') === isBilingual);
  return alike.find((each) => each.startsWith(code.slice(0, 3))) ?? alike[0] ?? '';
}

/** The design with this code, or the most similar one. */
export const designOf = (designs: GridDesigns, code: string, isBilingual: boolean): GridDesign | undefined =>
  designs.get(presentCode(designs, code, isBilingual));
