import { latestProjects } from '#web/api/stored-projects';
import { shortList } from '#web/core/language/short-list';
import { photoUses } from '#web/document/changes';
import { fromLibrary } from '#web/photos/photo-records';
import { takeLostPhotos } from '#web/photos/upload/lost-photos';
import { missingPhotos } from '#web/projects/missing-photos';
import type { ProjectSession } from '../project-session';

/** Even over the slowest connection, another photo has arrived after this time. */
const patience = 60_000;

/**
 * Tells the customer which photos of the open project are missing. Photos on pages are named. Photos that were
 * uploading when the project was saved and never reached the shop are removed from the project.
 */
export async function reportMissingPhotos(session: ProjectSession): Promise<void> {
  const { albumCode, editor, photos, toasts } = session;
  const code = albumCode();
  // Photos that this window has lost won't arrive from another one.
  const noted = takeLostPhotos(code, (image) => !!photos.photo(image));
  if (!noted.length) await othersHaveSent(session, code);
  if (!isStillOpen(session, code)) return;
  const names = [...missingOnPages(session).map(({ name }) => name), ...noted.map(({ imageName }) => imageName)];
  if (names.length) toasts.error('toaster.photos_missing', { value1: shortList([...new Set(names)]) });
  const lost = new Set(lostOnTheWay(session));
  if (!lost.size) return;
  const isSaved = !editor.unsaved();
  editor.amend((project) => ({ ...project, photos: project.photos.filter((image) => !lost.has(image)) }));
  if (isSaved) editor.markSaved(editor.project());
  for (const { Image } of noted) lost.delete(Image);
  if (lost.size) toasts.error('toaster.photos_never_arrived', { value1: lost.size });
}

const isStillOpen = ({ albumCode, isOver, state }: ProjectSession, code: string): boolean =>
  !isOver && state() === 'open' && albumCode() === code;

const missingOnPages = ({ editor, photos }: ProjectSession) => missingPhotos(editor.project(), photos);

function lostOnTheWay({ editor, photos }: ProjectSession): readonly string[] {
  const project = editor.project();
  const uses = photoUses(project);
  return project.photos.filter((image) => image.startsWith('PHOTO_') && !photos.photo(image) && !uses.has(image));
}

/**
 * Adds missing photos as they arrive, until no more come. Somebody who shares the project may be uploading from another
 * computer, or the customer in another window.
 */
async function othersHaveSent(session: ProjectSession, code: string): Promise<void> {
  const { photos, shop, user } = session;
  const lacking = () => new Set([...lostOnTheWay(session), ...missingOnPages(session).map(({ image }) => image)]);
  if (!lacking().size || !(await mayBeSentElsewhere(session, code))) return;
  for (;;) {
    await new Promise((resolve) => setTimeout(resolve, patience));
    const list = await shop.getprojectImages({ albumCode: code });
    if (!isStillOpen(session, code)) return;
    if (!list.success) continue;
    const awaited = lacking();
    const arrived = list.data.filter(({ Image }) => awaited.has(Image));
    photos.put(...arrived.map(fromLibrary));
    if (arrived.length === awaited.size || (!arrived.length && !user.isUploading())) return;
  }
}

/** Whether somebody else may be uploading. The last save doesn't tell, because it may come from a different person. */
const mayBeSentElsewhere = async ({ shop, user }: ProjectSession, code: string): Promise<boolean> =>
  user.isUploading() ||
  (await latestProjects(shop)).some(({ albumCode, isShared }) => albumCode === code && isShared === 'Yes');
