import { readPhotoFile } from '#web/photos/intake/read-photo';
import { printBoxFor } from '#web/photos/intake/upload-size';
import { analysePhotos } from '#web/photos/pictures/analyse-photos';
import { JUDGED_SIDE } from '#web/photos/pictures/analysis';
import { Pictures } from '#web/photos/pictures/pictures';
import { timeUntil } from './time';

/**
 * Runs in the page. Measures how long it takes to read and rate chosen photos, compared with decoding each of them
 * once.
 */

const folders = {
  RESOURCE_URL_AMAZON: '',
  RESOURCE_URL_AMAZON_LAMDA: '',
  RESOURCE_CONTAINER: '',
  PROJECT_NORMAL: '',
  oemCode: '',
};

const filesOf = (bytes: readonly string[], count: number): readonly File[] =>
  Array.from({ length: count }, (_, index) => {
    const picture = Uint8Array.from(atob(bytes[index % bytes.length]!), (letter) => letter.charCodeAt(0));
    return new File([picture], `IMG_${index}.jpg`, { type: 'image/jpeg' });
  });

/** Returns the shorter time of two rounds each, in milliseconds. */
export async function measureHeap(photos: readonly string[], count: number): Promise<{ ours: number; limit: number }> {
  const files = filesOf(photos, count);
  const limits = [await timeUntil(() => decodeOnce(files)), await timeUntil(() => decodeOnce(files))];
  const ours = [await timeUntil(() => readAndJudge(files)), await timeUntil(() => readAndJudge(files))];
  return { ours: Math.min(...ours), limit: Math.min(...limits) };
}

async function readAndJudge(files: readonly File[]): Promise<void> {
  const pictures = new Pictures(folders);
  const read = await Promise.all(files.map((file) => readPhotoFile(file, 'album', printBoxFor())));
  const known = await analysePhotos(
    pictures,
    read.flatMap((photo) => photo?.record ?? []),
  );
  pictures.dispose();
  if (known.size !== files.length) throw new Error(`Of ${files.length} photos, ${known.size} are known.`);
}

async function decodeOnce(files: readonly File[]): Promise<void> {
  const waiting = files.values();
  const work = async () => {
    for (const file of waiting) (await createImageBitmap(file, { resizeWidth: JUDGED_SIDE })).close();
  };
  await Promise.all(Array.from({ length: 6 }, work));
}
