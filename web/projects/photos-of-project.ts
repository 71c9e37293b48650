import type { DataService } from '#web/api/data-service';
import type { LibraryPhoto, ProjectPhoto } from '#web/api/records/photos';
import type { Refusal } from '#web/api/reply';

/** A photo of a project, from either of the lists that the shop has of them. */
export type PhotoOfProject = LibraryPhoto | ProjectPhoto;

/**
 * The photos of a project. A shop may list only those that were uploaded to it: what a project names beside them, by number
 * or stored name, is asked for one by one.
 */
export async function withOtherPhotos(
  shop: Pick<DataService, 'loadImagesByIds'>,
  listed: readonly LibraryPhoto[],
  names: Iterable<string>,
): Promise<readonly PhotoOfProject[] | Refusal> {
  const known = new Set(listed.flatMap(({ ID, Image }) => [String(ID), Image]));
  const others = [...names].filter((name) => name && !known.has(name));
  if (!others.length) return listed;
  const reply = await shop.loadImagesByIds({ ids: others.join(',') });
  if (reply.success) return [...listed, ...reply.images];
  return reply.reason === 'refused' ? listed : reply;
}
