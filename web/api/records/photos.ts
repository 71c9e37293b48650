import { flag, Given, listOf, number, oneOf, record, text, yesNo } from '../fields';
import { invitee } from './projects';
import { timeText, wholeText } from './texts';

export const projectPhoto = record({
  ID: text,
  /** Stored file name "PHOTO_<uuid>.<ext>". */
  Image: text,
  albumCode: text,
  albumName: text,
  /** File name as uploaded. */
  imageName: text,
  /** File name as uploaded. */
  OriginalImageName: text,
  ImageWidth: wholeText,
  ImageHeight: wholeText,
  RotationAngle: oneOf('0', '90', '180', '270'),
  imageDate: timeText,
  /** JSON text of the tags. */
  ExifData: text,
  ImageTag: text,
  ImageType: text,
  /** ISO 8601 UTC. */
  RecAddDate: text,
});
export type ProjectPhoto = typeof projectPhoto.value;

/** A photo in the customer's library. */
export const libraryPhoto = record({
  ID: text,
  /** Album code. */
  Album: text,
  /** Stored file name. */
  Image: text,
  /** Name shown. */
  imageName: text,
  imageDate: timeText,
  /** Same time as `imageDate`, not the time of the import. */
  imageCreatedDate: timeText,
  isFavourite: yesNo,
  RotationAngle: oneOf(0, 90, 180, 270),
  /** Same as RotationAngle. */
  rotationAngle: oneOf(0, 90, 180, 270),
  ImageWidth: number,
  ImageHeight: number,
  /** UserId of the uploader. */
  Username: text,
  /** The requested album. */
  photoAlbumId: text,
  /** Only set in shared albums. */
  canDelete: flag,
  usedCounter: number,
  /** ISO 8601 UTC. */
  RecAddDate: text,
});
export type LibraryPhoto = typeof libraryPhoto.value;

const photoAlbum = record({
  ID: text,
  albumCode: text,
  albumName: text,
  imageCount: number,
  previewURL: text,
  /** Stored file name of the cover photo. */
  Image: text,
  /** ID of the cover photo. */
  thumbId: text,
  RotationAngle: oneOf(0, 90, 180, 270),
});
export type PhotoAlbum = typeof photoAlbum.value;

const sharedPhotoAlbum = record({
  ID: text,
  albumName: text,
  imageCount: number,
  previewURL: text,
  Owner: yesNo,
  status: oneOf('Pending', 'Accepted'),
  referenceCode: text,
  textMessages: text,
  email: listOf(invitee),
});
export type SharedPhotoAlbum = typeof sharedPhotoAlbum.value;

/** The shop returns private and shared albums in the same list. */
export const anyAlbum = new Given((value): PhotoAlbum | SharedPhotoAlbum =>
  'Owner' in Object(value) ? sharedPhotoAlbum.read(value) : photoAlbum.read(value),
);
