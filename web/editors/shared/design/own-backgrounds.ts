/*
 * Sends picture files to the shop in small batches and adds the accepted ones to the store's
 * uploaded backgrounds. Each file ends as a resource or as undefined, and the undefined ones are
 * gathered across all batches for the message at the end. The store is updated after each batch,
 * so earlier pictures appear while later ones are still being sent.
 */
import { ownBackground, type Resource } from '#web/document/designs/resources/read-resources';
import { preparePhoto } from '#web/photos/intake/prepare-photo';
import { readPhotoFile } from '#web/photos/intake/read-photo';
import { reportUnreadable } from '#web/photos/intake/tell-unreadable';
import { printBoxFor } from '#web/photos/intake/upload-size';
import type { ProjectSession } from '../project-session';
import type { DesignStore } from './design-store';

/**
 * Limits how many pictures are prepared and sent in parallel: 12 files go in batches of 5, 5 and
 * 2.
 */
const AT_ONCE = 5;

/**
 * Uploads pictures as backgrounds, upright and in the size in which they are printed. They belong to the project, but
 * aren't among its photos. Files that can't be read or sent are skipped and reported in one message.
 */
export async function uploadBackgrounds(
  session: ProjectSession,
  { uploaded }: Pick<DesignStore, 'uploaded'>,
  files: readonly File[],
): Promise<void> {
  const failed: File[] = [];
  for (let start = 0; start < files.length; start += AT_ONCE) {
    const some = files.slice(start, start + AT_ONCE);
    // The catch belongs to the single file, as one rejection would otherwise make Promise.all
    // reject and lose the results of its neighbours. Results keep the order of the files, so an
    // index in one list fits the other.
    const sent = await Promise.all(some.map((file) => send(session, file).catch(() => undefined)));
    failed.push(...some.filter((_, index) => !sent[index]));
    // Later batches go in front of earlier ones, while files keep their order within a batch: 7
    // files end up as 6, 7, 1, 2, 3, 4, 5.
    uploaded.update((own) => [...sent.filter((each) => each !== undefined), ...own]);
  }
  if (failed.length) await reportUnreadable(session.ask, failed);
}

async function send({ shop, product, albumCode }: ProjectSession, file: File): Promise<Resource | undefined> {
  const photo = await readPhotoFile(file, albumCode(), printBoxFor(product()));
  if (photo?.file.type !== 'image/jpeg') return undefined;
  const { record, code, chosenAt } = photo;
  try {
    const picture = await preparePhoto(photo);
    const reply = await shop.uploadFileOnline({
      Album: albumCode(),
      imageType: 'BACKGROUND',
      imageName: `${code}.jpg`,
      originalName: file.name,
      imageDate: record.imageDate,
      exifData: JSON.stringify(record.exif ?? {}),
      sendimage: new File([picture], file.name, { type: picture.type }),
      dateTimeOriginal: record.imageDate,
      uploadDateTime: chosenAt,
    });
    return reply.success ? ownBackground(reply.imageName, albumCode(), reply.data, reply.data, file.name) : undefined;
  } finally {
    if (record.localUrl) URL.revokeObjectURL(record.localUrl);
  }
}
