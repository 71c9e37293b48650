import type { ProjectSession } from './project-session';

/** When a project is closed before all of its photos have arrived, has it saved once more afterwards. */
export function leaveToPhotos(session: ProjectSession): void {
  const { albumCode, editor, latePhotos, product, saves } = session;
  if (!saves.awaitsPhotos()) return;
  saves.awaitsPhotos.set(false);
  const { packageIds, photos } = editor.project();
  const albums = packageIds ?? [{ projectId: albumCode(), productCode: product().productCode }];
  for (const { projectId, productCode } of albums) latePhotos.storeLater({ albumCode: projectId, productCode, photos });
}
