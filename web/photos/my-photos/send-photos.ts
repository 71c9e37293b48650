import type { Refusal, Reply } from '#web/api/reply';
import type { PhotoRecord } from '#web/document/photo-record';

export interface Sent {
  readonly done: readonly PhotoRecord[];
  /** Photos that the shop refused, although it accepted others. */
  readonly gone: readonly PhotoRecord[];
  /** Why the request failed, for all photos or for those that are in neither list. */
  readonly problem?: Refusal;
}

/** If the shop refuses this many single photos and accepts none, the photos aren't the reason. */
const FEW = 10;

/**
 * Sends a request for photos. The shop refuses a whole list if it no longer has one of the photos, so a refused list is
 * sent again in halves, until only such photos are left out.
 */
export async function sendPhotos(
  photos: readonly PhotoRecord[],
  send: (photos: readonly PhotoRecord[]) => Promise<Reply>,
): Promise<Sent> {
  const done: PhotoRecord[] = [];
  const gone: PhotoRecord[] = [];
  const lists = [photos];
  for (let list = lists.pop(); list; list = lists.pop()) {
    const reply = await send(list);
    if (reply.success) {
      done.push(...list);
      continue;
    }
    if (reply.reason !== 'refused') return { done, gone, problem: reply };
    const half = Math.ceil(list.length / 2);
    if (list.length > 1) lists.push(list.slice(half), list.slice(0, half));
    else gone.push(...list);
    if (!done.length && (!lists.length || gone.length >= FEW)) return { done, gone: [], problem: reply };
  }
  return { done, gone };
}
