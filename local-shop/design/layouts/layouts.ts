/*
 * Answers the same kinds of requests from layouts built by the program itself. Entries come from
 * `allLayouts`, bodies from a text cache filled from the same list, and grids from `monthGrids`.
 * IDs in the list therefore always have a body.
 */
import type { Area } from '../../area';
import { allLayouts } from './layout-list';
import { monthGrids } from './month-grids';

const bodies = new Map<string, string>();

/** The contents of a layout as JSON. Cached as text, because the program requests thousands of layouts. */
function bodyOf(id: string): string | undefined {
  // The first request converts all layouts at once; later ones only look up the text.
  if (!bodies.size) for (const { entry, body } of allLayouts()) bodies.set(entry.ID, JSON.stringify(body));
  return bodies.get(id);
}

/** Page layouts for photos and texts, and month grids. */
export const layouts: Area = {
  'raduduvid/layout': {
    token: 'default',
    handle({ data }) {
      const groups = data.codes('groupCode');
      const type = data.text('layoutType', '');
      const isDefault = data.text('isDefault', '');
      const found = allLayouts()
        .map(({ entry }) => entry)
        .filter(
          (layout) =>
            groups.includes(layout.groupCode) &&
            (!type || layout.layoutType === type) &&
            (!isDefault || layout.isDefault === isDefault),
        );
      const first = data.count('offset', 0);
      // `slice` stops at the end of the list, so the last part may be shorter than the limit.
      return { data: found.slice(first, first + data.count('limit', found.length)) };
    },
  },
  'raduduvid/multilayout': {
    token: 'default',
    handle: ({ data }) => ({
      data: data.codes('ids').flatMap((ID) => {
        // An unknown ID gives no entry, so the answer can be shorter than the request.
        const json = bodyOf(ID);
        return json ? [{ ID, json }] : [];
      }),
    }),
  },
  'raduduvid/multigridlayout': {
    token: 'default',
    handle({ data }) {
      const codes = new Set(data.codes('codes'));
      return { data: monthGrids.filter(({ themeCode }) => codes.has(themeCode)) };
    },
  },
};
