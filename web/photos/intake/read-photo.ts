import { isHandheld } from '#web/core/platform';
import { withTimeout } from '#web/core/with-timeout';
import type { PhotoRecord } from '#web/document/photo-record';
import { bytesToDecode, type PictureData } from '../pictures/decode';
import { markedFaces } from './heads';
import { decoding, lookAtPhoto } from './look-at-photo';
import { dateInTags, timeText } from './photo-date';
import { isRaw, storedName } from './photo-files';
import { withActualType, photoKindOf } from './photo-kind';
import { readTags, tagsOfPhoto } from './photo-tags';
import { headOf, heicSize, jpegFrame, pngSize } from './picture-head';
import { embeddedPicture, tagsOf } from './raw-file';
import { getUploadSize, type PrintBox } from './upload-size';
import { isWholeHeic, isWholeJpeg, isWholePng } from './whole-file';

/** A photo on this computer that the customer has chosen. */
export interface ChosenPhoto {
  readonly file: File;
  readonly record: PhotoRecord;
  /** The shop stores the photo under this code. */
  readonly code: string;
  readonly data: PictureData;
  /** The file is uploaded unchanged. */
  readonly isAsSent: boolean;
  readonly chosenAt: string;
}

/** Long enough for large photos that first have to be downloaded from a cloud folder. */
const LONGEST_MS = 120_000;

/**
 * Reads a chosen file into a record and examines its picture. Returns undefined if the file is damaged, isn't a photo
 * or takes too long. `takesAll` also accepts PNGs and the raw files of cameras.
 */
export const readPhotoFile = (
  file: File,
  albumCode: string,
  box: PrintBox,
  takesAll = false,
): Promise<ChosenPhoto | undefined> =>
  withTimeout(
    LONGEST_MS,
    read(file, albumCode, box, takesAll).catch(() => undefined),
  );

async function read(
  chosen: File,
  albumCode: string,
  box: PrintBox,
  takesAll: boolean,
): Promise<ChosenPhoto | undefined> {
  const start = await headOf(chosen);
  const known = photoKindOf(start);
  if (known ? known === 'png' && !takesAll : !takesAll || !isRaw(chosen)) return undefined;
  const cameraTags = known ? undefined : await readTags(await tagsOf(chosen));
  const file = known ? withActualType(chosen, known) : await embeddedPicture(chosen, orientationOf(cameraTags));
  if (!file) return undefined;
  const kind = known ?? 'jpeg';
  const head = known ? start : await headOf(file);
  const frame = kind === 'jpeg' ? await jpegFrame(file, head) : undefined;
  const size = { jpeg: () => frame, heic: () => heicSize(head), png: () => pngSize(head) }[kind]();
  const isWhole = { jpeg: isWholeJpeg, heic: isWholeHeic, png: isWholePng }[kind];
  if (!size || !(await isWhole(file, head))) return undefined;
  const exif = cameraTags ?? (await tagsOfPhoto(file, head, kind));
  const orientation = kind === 'heic' ? 1 : orientationOf(exif);
  const { width, height } = size;
  const upright = orientation > 4 ? { width: height, height: width } : { width, height };
  const data = {
    ...upright,
    isInEighths: kind === 'jpeg' && 'ImageDecoder' in globalThis,
    isProgressive: !!frame?.isProgressive,
  };
  const smaller = getUploadSize(upright, box);
  // Browsers can't scale HEICs, nor CMYK pictures without losing their colours. Phones would take too long, and the
  // largest pictures need too much memory.
  const isAsChosen =
    kind === 'heic' || frame?.components === 4 || isHandheld() || !decoding.fits(bytesToDecode(data, smaller));
  const sent = isAsChosen ? upright : smaller;
  const isShown = kind !== 'heic' && decoding.fits(bytesToDecode(data, { width: 1, height: 1 }));
  const look = isShown && !isHandheld() ? await lookAtPhoto(file, data) : undefined;
  if (look?.isDamaged) return undefined;
  const code = crypto.randomUUID();
  const faces = frame && (await markedFaces(head, orientation, frame.at));
  return {
    file,
    code,
    data,
    isAsSent: isAsChosen || (orientation === 1 && sent.width === upright.width),
    chosenAt: new Date().toISOString(),
    record: {
      Image: storedName(code, file.name),
      ID: '',
      albumCode,
      imageName: file.name,
      ...sent,
      rotation: 0,
      imageDate: dateInTags(exif) ?? timeText(new Date(file.lastModified)),
      // An empty object means that the photo has no tags; undefined would mean that they are unknown.
      exif: exif ?? {},
      analysis: faces ? { ...look?.analysis, faces } : look?.analysis,
      // Not every browser can show HEICs. They get a picture once one is converted, or once the shop has the photo.
      localUrl: isShown ? URL.createObjectURL(look?.picture ?? file) : undefined,
      upload: 'waiting',
    },
  };
}

/** Returns the orientation from the tags. 1: as stored. 2 to 8: mirrored or rotated. */
function orientationOf(tags?: PhotoRecord['exif']): number {
  const orientation = Number(tags?.['Orientation']);
  return orientation > 1 && orientation <= 8 ? orientation : 1;
}
