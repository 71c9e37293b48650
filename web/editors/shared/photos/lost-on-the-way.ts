import { latestProjects } from '#web/api/stored-projects';
import { photoUses } from '#web/document/changes';
import { fromLibrary } from '#web/photos/photo-records';
import { takeLostPhotos } from '#web/photos/upload/lost-photos';
import { missingPhotos, shortList } from '#web/projects/missing-photos';
import type { ProjectSession } from '../project-session';

/** Over the slowest line, another photo has arrived by then. */
const patience = 60_000;

/**
 * Tells of the photos that the open project lacks: those on its pages by name, and those that were on their way when it was
 * saved and never reached the shop, which leave it.
 */
export async function tellMissing(session: ProjectSession): Promise<void> {
  const { albumCode, editor, photos, toasts } = session;
  const code = albumCode();
  // What this window lost by itself won't come from elsewhere.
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
 * Takes in what the project lacks as it arrives, until nothing more comes: somebody who shares it may be uploading from
 * another computer, or the customer in another window.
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

/** Whoever saved the project last may not be the one who uploads: what that save says of photos isn't enough. */
const mayBeSentElsewhere = async ({ shop, user }: ProjectSession, code: string): Promise<boolean> =>
  user.isUploading() ||
  (await latestProjects(shop)).some(({ albumCode, isShared }) => albumCode === code && isShared === 'Yes');
