/*
 * Fetches the list of a group's layouts and then their bodies, and keeps the result by group code
 * for later calls.
 */
import type { DataService } from '#web/api/data-service';
import { LayoutIndex, readLayouts } from './layout-index';

const loaded = new Map<string, Promise<LayoutIndex>>();

/** Loads the layouts of a group once. If the shop doesn't answer, returns none, and the next call asks again. */
export function loadLayouts(
  shop: Pick<DataService, 'getLayout' | 'getMultiLayoutJson'>,
  groupCode: string,
): Promise<LayoutIndex> {
  const known = loaded.get(groupCode);
  if (known) return known;
  // The promise is stored before the shop answers, so calls at the same time share one request.
  // The catch runs only after that, so it does remove the entry.
  const loading = ask(shop, groupCode).catch(() => {
    loaded.delete(groupCode);
    return new LayoutIndex([]);
  });
  loaded.set(groupCode, loading);
  return loading;
}

async function ask(
  shop: Pick<DataService, 'getLayout' | 'getMultiLayoutJson'>,
  groupCode: string,
): Promise<LayoutIndex> {
  const list = await shop.getLayout({ groupCode });
  if (!list.success) throw new Error('The shop did not answer with layouts.');
  // An empty list is a real answer and stays stored, unlike a failure.
  if (!list.data.length) return new LayoutIndex([]);
  const bodies = await shop.getMultiLayoutJson({ ids: list.data.map(({ ID }) => ID).join(',') });
  if (!bodies.success) throw new Error('The shop did not answer with the bodies of its layouts.');
  return readLayouts(list.data, bodies.data);
}
