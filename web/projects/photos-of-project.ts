import type { DataService } from '#web/api/data-service';
import type { LibraryPhoto, ProjectPhoto } from '#web/api/records/photos';
import type { Refusal } from '#web/api/reply';

/** A photo of a project, from either of the shop's two lists. */
export type PhotoOfProject = LibraryPhoto | ProjectPhoto;

/**
 * Completes the list of a project's photos. The shop may list only photos that were uploaded to the project. Others
 * that the project refers to, by number or stored name, are requested separately.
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
