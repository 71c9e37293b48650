import type { BookDesign } from '#web/document/layout/automatic/design-book';
import { ProjectPhotos } from '../photos/project-photos';
import type { ProjectSession } from '../project-session';
import type { AutodesignComponent } from './autodesign';

/** All photos of the project at once, to put them into an order of one's own, turn them or leave some out. */
export async function arrangePhotos(session: ProjectSession): Promise<void> {
  const { AutodesignComponent: Wizard } = await import('./autodesign');
  const photos = session.get(ProjectPhotos);
  const before = photos.all();
  const ordered = await session.dialog<BookDesign, AutodesignComponent>(
    Wizard,
    { size: 'xl', scrollable: true },
    (dialog) => dialog.beginOrdering(),
  );
  if (!ordered) return;
  photos.order(ordered.photos, before);
  session.wish.update((wish) => ({ ...wish, order: ordered.photos.map(({ Image }) => Image) }));
}
