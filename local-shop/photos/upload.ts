import exifr from 'exifr';
import { accountOf } from '../accounts/account';
import type { Area, Request, Shop, User } from '../area';
import { timeText } from '../dates';
import { type Fields, Refusal } from '../fields';
import { albumCodeOf, openProject } from '../projects/access';
import { customerFolders } from '../projects/folders';
import { copyPhotosTo } from './project-photos';
import type { StoredPhoto } from './tables';

export const uploads: Area = {
  'album/imageupload': {
    token: 'user',
    async handle({ data, files, user }, shop) {
      const album = albumCodeOf(data, 'Album');
      if (user.uploadsOnlyTo && user.uploadsOnlyTo !== album) throw new Refusal('signIn');
      const originalName = data.text('originalName', '');
      const imageType = data.word('imageType', ['PHOTO', 'BACKGROUND'], 'PHOTO');
      // Customers who may edit a project can upload photos to it. A code without a project belongs to the customer's
      // own upload.
      const project = openProject(shop, user, album, 'allowEdit');
      const photo = await storePhoto(shop, user, {
        album,
        image: imageType === 'PHOTO' ? photoName(data.filled('imageName'), originalName) : fileName(data),
        imageName: originalName || data.text('imageName'),
        imageType,
        bytes: sentPicture(data, files),
        taken: timeOf(data.text('imageDate', '')),
        exif: data.text('exifData', '{}'),
      });
      if (project) copyPhotosTo(shop, project.userId, [photo]);
      const { width, height } = photo;
      return { imageName: photo.image, ID: String(photo.id), data: { width, height } };
    },
  },
};

interface NewPhoto {
  readonly album: string;
  readonly image: string;
  readonly imageName: string;
  readonly imageType: string;
  readonly bytes: Buffer;
  /** If empty, the date comes from the picture's metadata. */
  readonly taken: string;
  readonly exif: string;
}

/** Stores a photo. If the photo was sent before, returns the stored one. */
async function storePhoto(shop: Shop, user: User, photo: NewPhoto): Promise<StoredPhoto> {
  const { database, files, now } = shop;
  const { album, image } = photo;
  // Copying a project gives another customer a record of the same file, so there can be several records. The customer's
  // own record comes first.
  const stored = () =>
    database.get<StoredPhoto>(
      'select * from photos where album = ? and image = ? order by userId = ? desc',
      ...[album, image, user.id],
    );
  const earlier = stored();
  if (earlier && String(earlier.userId) !== user.id) throw new Refusal('There is another photo of this name.');
  if (earlier) return earlier;
  const needRoom = () => {
    const { count } = database.get<{ count: number }>(
      'select count(*) count from photos where userId = ? and isDeleted = 0',
      user.id,
    )!;
    if (count >= accountOf(shop, user.id).allowedPhotos) throw new Refusal('noRoom');
  };
  needRoom();

  const { bytes, width, height } = await readPicture(photo.bytes);
  const taken = photo.taken || (await dateInside(photo.bytes));
  const file = `${customerFolders.photos}/${album}/${image}`;
  // The file may still be needed for printing after the photo was deleted from the library, so it must not be
  // overwritten.
  if ((await files.read(file))?.equals(bytes) === false) throw new Refusal('There is another photo of this name.');
  await files.write(file, bytes);
  return database.transaction(() => {
    // Another request may have stored the same photo while this one was writing the file.
    const twin = stored();
    if (twin) return twin;
    needRoom();
    const { added } = database.get<{ added: string | null }>(
      'select max(added) added from photos where userId = ?',
      user.id,
    )!;
    // Later than all other photos of the customer, so that a request for photos added since the last one misses none.
    const time = new Date(Math.max(now().getTime(), added ? Date.parse(added) + 1 : 0));
    database.run(
      `insert into photos (userId, album, image, imageName, imageType, width, height, taken, imported, added, exif)
       values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      ...[user.id, album, image, photo.imageName, photo.imageType, width, height, taken],
      ...[timeText(time), time.toISOString(), photo.exif],
    );
    return stored()!;
  });
}

/** Name of the stored file; the program makes the same one before it sends the photo. */
function photoName(uuid: string, originalName: string): string {
  if (!/^[\w-]{1,80}$/.test(uuid)) throw new Refusal('"imageName" is not the code of a photo.');
  const extension = /\.([a-z\d]{1,8})$/i.exec(originalName)?.[1] ?? 'jpg';
  return `PHOTO_${uuid}.${/^hei[cf]$/i.test(extension) ? 'jpeg' : extension}`;
}

function fileName(data: Fields): string {
  const name = data.filled('imageName');
  if (!/^[\w-][\w.-]{0,119}$/.test(name)) throw new Refusal('"imageName" is not the name of a file.');
  return name;
}

/** Reads the picture, which is sent as a file or, if the program has scaled it, as a data URL. */
function sentPicture(data: Fields, files: Request['files']): Buffer {
  const file = files.find((each) => each.field === 'sendimage');
  if (file) return file.bytes;
  const text = data.text('sendimage');
  const start = text.indexOf(';base64,');
  if (!text.startsWith('data:image/') || start < 0) throw new Refusal('"sendimage" is not a picture.');
  return Buffer.from(text.slice(start + 8), 'base64');
}

/** Formats that can only contain a picture. Other formats may contain scripts or whole pages. */
const rasterFormats: readonly string[] = ['jpeg', 'png', 'webp', 'gif', 'tiff', 'heif', 'jp2'];

/** Returns the size of the upright picture, and its bytes in a format that every browser can show. */
async function readPicture(bytes: Buffer): Promise<{ bytes: Buffer; width: number; height: number }> {
  const { default: sharp } = await import('sharp');
  try {
    if (/^ftyp(hei|hev|mif1|msf1)/.test(bytes.toString('latin1', 4, 12))) {
      const { default: decode } = await import('heic-decode');
      const { data, width, height } = await decode({ buffer: bytes });
      const raw = { width, height, channels: 4 } as const;
      return { bytes: await sharp(data, { raw }).jpeg({ quality: 92 }).toBuffer(), width, height };
    }
    const { autoOrient, format } = await sharp(bytes).metadata();
    if (!rasterFormats.includes(format)) throw new Error(`${format} is no photo.`);
    return { bytes, ...autoOrient };
  } catch {
    throw new Refusal('pictureDamaged');
  }
}

async function dateInside(bytes: Buffer): Promise<string> {
  const tags: unknown = await exifr.parse(bytes, ['DateTimeOriginal']).catch(() => undefined);
  const date = tags && typeof tags === 'object' && 'DateTimeOriginal' in tags ? tags.DateTimeOriginal : undefined;
  return date instanceof Date ? timeText(date) : '';
}

/** Parses a time in the camera's format, which is in the camera's local time, or in ISO 8601. */
function timeOf(text: string): string {
  const parts = /^(\d{4})[-:](\d\d)[-:](\d\d) (\d\d:\d\d:\d\d)$/.exec(text);
  if (parts) return `${parts[1]}-${parts[2]}-${parts[3]} ${parts[4]}`;
  const date = new Date(text);
  return text && !Number.isNaN(date.getTime()) ? timeText(date) : '';
}
