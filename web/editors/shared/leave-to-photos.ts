import type { ProjectSession } from './project-session';

/** Has a project that is left stored once more, as soon as its last photos are there. */
export function leaveToPhotos(session: ProjectSession): void {
  const { albumCode, editor, latePhotos, product, saves } = session;
  if (!saves.awaitsPhotos()) return;
  saves.awaitsPhotos.set(false);
  const { packageIds, photos } = editor.project();
  const albums = packageIds ?? [{ projectId: albumCode(), productCode: product().productCode }];
  for (const { projectId, productCode } of albums) latePhotos.storeLater({ albumCode: projectId, productCode, photos });
}
