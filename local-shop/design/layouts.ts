/*
 * Answers requests for layouts, their bodies and month grids from stored design data. Layouts are
 * first listed by group, and their contents are then requested by ID. Only the bodies are kept
 * here, in a map built on first use.
 */
import type { Area } from '../area';
import { designData } from './data';

interface Layout {
  readonly ID: string;
  readonly groupCode: string;
  readonly layoutType: string;
  readonly isDefault: string;
}

const bodies = (): ReadonlyMap<string, { ID: string; json: string }> =>
  (bodiesById ??= new Map(designData<{ ID: string; json: string }[]>('layouts/bodies').map((body) => [body.ID, body])));
let bodiesById: ReadonlyMap<string, { ID: string; json: string }> | undefined;

/** How photos and texts can stand on a page, and how a month can look. */
export const layouts: Area = {
  'raduduvid/layout': {
    token: 'default',
    handle({ data }) {
      const groups = data.codes('groupCode');
      const type = data.text('layoutType', '');
      const isDefault = data.text('isDefault', '');
      // An empty type or default mark does not filter, but without a group code nothing matches.
      const found = designData<Layout[]>('layouts/layouts').filter(
        (layout) =>
          groups.includes(layout.groupCode) &&
          (!type || layout.layoutType === type) &&
          (!isDefault || layout.isDefault === isDefault),
      );
      const first = data.count('offset', 0);
      // Without a limit, everything from the offset on is returned; an offset past the end gives
      // an empty list.
      return { data: found.slice(first, first + data.count('limit', found.length)) };
    },
  },
  'raduduvid/multilayout': {
    token: 'default',
    // Unknown IDs are left out instead of causing an error.
    handle: ({ data }) => ({ data: data.codes('ids').flatMap((id) => bodies().get(id) ?? []) }),
  },
  'raduduvid/multigridlayout': {
    token: 'default',
    handle({ data }) {
      const codes = new Set(data.codes('codes'));
      const grids = designData<{ themeCode: string }[]>('layouts/grids');
      return { data: grids.filter(({ themeCode }) => codes.has(themeCode)) };
    },
  },
};
