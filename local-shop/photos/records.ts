import type { StoredPhoto } from './tables';

/** A photo as libraries and albums show it. */
export const libraryPhoto = (photo: StoredPhoto, photoAlbumId = '', canDelete = true) => ({
  ID: String(photo.id),
  Album: photo.album,
  Image: photo.image,
  imageName: photo.imageName,
  imageDate: photo.taken || noTime,
  imageCreatedDate: photo.taken || noTime,
  isFavourite: photo.isFavourite,
  RotationAngle: photo.rotation,
  rotationAngle: photo.rotation,
  ImageWidth: photo.width,
  ImageHeight: photo.height,
  Username: String(photo.userId),
  photoAlbumId,
  canDelete,
  usedCounter: 0,
  RecAddDate: photo.added,
});

/** A photo as projects read it. */
export const projectPhoto = (photo: StoredPhoto) => ({
  ID: String(photo.id),
  Image: photo.image,
  albumCode: photo.album,
  albumName: '',
  imageName: photo.imageName,
  OriginalImageName: photo.imageName,
  ImageWidth: String(photo.width),
  ImageHeight: String(photo.height),
  RotationAngle: String(photo.rotation),
  imageDate: photo.taken || noTime,
  ExifData: photo.exif,
  ImageTag: photo.tag,
  ImageType: photo.imageType,
  RecAddDate: photo.added,
});

export const noDay = '0000-00-00';
export const noTime = `${noDay} 00:00:00`;

/** The first and the last day of a list, which may be empty. */
export function dayRange(photos: readonly StoredPhoto[]): { minDate: string; maxDate: string } {
  const days = photos.flatMap((photo) => (photo.taken ? [photo.taken.slice(0, 10)] : [])).sort();
  return { minDate: days[0] ?? '', maxDate: days.at(-1) ?? '' };
}
