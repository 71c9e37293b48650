import { ProjectPhotos } from '../photos/project-photos';
import type { ProjectSession } from '../project-session';
import { putInOrder } from './put-in-order';

/** Lets the customer reorder the project's photos. */
export async function arrangePhotos(session: ProjectSession): Promise<void> {
  const photos = session.get(ProjectPhotos);
  const before = photos.all();
  const ordered = await putInOrder(session, before);
  if (ordered) photos.order(ordered, before);
}
