/*
 * Reads `layouts.txt` and builds the shop's list of layouts, each with its entry and its finished
 * page. A heading line sets the groups and types for the rows after it, and `pageLayout` is tried
 * for each combination. The result is read once and then shared by all callers, so they must not
 * change it.
 */
import { readFileSync } from 'node:fs';
import { yes } from '../../fields';
import { formats } from './formats';
import { type PageLayout, pageLayout } from './page-layout';

/** Entry of a layout in the shop's lists. */
export interface ListedLayout {
  readonly ID: string;
  readonly groupCode: string;
  readonly layoutType: string;
  readonly pagePosition: string;
  readonly isDefault: 'Yes' | 'No';
  readonly sequence: string;
}

/** Month grids for each calendar mark in `layouts.txt`. A marked page is listed once with each of its grids. */
const monthLooks: Readonly<Record<string, readonly string[]>> = {
  G: ['CLR_DaysOnTop', 'LIN_DaysOnTop'],
  GS: ['STR_DaysOnTop'],
  GL: ['CLR_DaysOnLeft'],
};

/**
 * Filled by the first call of `allLayouts`; later changes to the text file have no effect until a
 * restart.
 */
let known: readonly { readonly entry: ListedLayout; readonly body: PageLayout }[] | undefined;

/** All layouts of `layouts.txt`, by group and number of photos. */
export const allLayouts = () => (known ??= read());

function read() {
  const all: { entry: ListedLayout; body: PageLayout }[] = [];
  const counts = new Map<string, number>();
  const groupCodes = Object.keys(formats);
  let groups: string[] = [];
  let types: string[] = [];
  const rows = readFileSync(new URL('layouts.txt', import.meta.url), 'utf8').split('\n');
  for (const row of rows.filter((each) => each.trim() && !each.startsWith('#'))) {
    const heading = /^for ([\w ]+): (.*)$/.exec(row);
    if (heading) {
      [groups, types] = [heading[1]!.split(' '), heading[2]!.split(' ')];
      continue;
    }
    // The first two columns hold the marks, the third is skipped, and the blocks follow, separated
    // by semicolons.
    const marks = row.slice(0, 2);
    const blocks = row
      .slice(3)
      .split(';')
      .map((block) => block.trim());
    // A block ending in "= GL" gives "GL" and thus one grid; "= G" lists the page twice. Without a
    // mark, the page is listed once with an empty look.
    const month = blocks.map((block) => /= (G\w?)$/.exec(block)?.[1]).find(Boolean);
    const places = groups.flatMap((group) =>
      types.flatMap((type) => (monthLooks[month ?? ''] ?? ['']).map((look) => [group, type, look] as const)),
    );
    for (const [groupCode, layoutType, look] of places) {
      const body = pageLayout(formats[groupCode]!, layoutType, blocks, look);
      // Skipped before counting, so that the numbers of a group have no gaps.
      if (!body) continue;
      const photos = body.elements.filter(({ type }) => type === 'image').map(({ w, h }) => (w >= h ? 'L' : 'P'));
      // Part of the ID: the first layout of `BOOK_SQ` is 1001, that of `BOOK_LS` 2001. Inserting a
      // row shifts the IDs after it in its groups, and a group has room for 999.
      const number = (counts.get(groupCode) ?? 0) + 1;
      counts.set(groupCode, number);
      // "*" makes a layout a default everywhere, "w" everywhere except in books.
      const isDefault = marks.includes('*') || (marks.includes('w') && !groupCode.startsWith('BOOK'));
      const entry = {
        ID: String((groupCodes.indexOf(groupCode) + 1) * 1000 + number),
        status: marks.includes('-') ? 'Inactive' : 'Active',
        layoutCode: photos.join(''),
        landscapePhotoCount: String(photos.filter((shape) => shape === 'L').length),
        portraitPhotoCount: String(photos.filter((shape) => shape === 'P').length),
        layoutType,
        // A layout across a whole spread belongs to the left page.
        pagePosition: blocks.some((block) => block.startsWith('both')) ? 'L' : '',
        isDefault: yes(isDefault),
        isUniversal: yes(marks.includes('u')),
        groupCode,
        sequence: String(photos.length * 1000 + (isDefault ? 0 : 500) + number),
      } as const;
      all.push({ entry, body });
    }
  }
  const place = ({ entry }: (typeof all)[number]) => groupCodes.indexOf(entry.groupCode);
  return all.sort(
    (one, other) => place(one) - place(other) || Number(one.entry.sequence) - Number(other.entry.sequence),
  );
}
