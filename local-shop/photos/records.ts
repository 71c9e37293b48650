import type { StoredPhoto } from './tables';

/** Record of a photo for the library and albums. */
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

/** Record of a photo for projects. */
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

/** First and last day on which the photos were taken. Both are empty if no photo has a date. */
export function dayRange(photos: readonly StoredPhoto[]): { minDate: string; maxDate: string } {
  const days = photos.flatMap((photo) => (photo.taken ? [photo.taken.slice(0, 10)] : [])).sort();
  return { minDate: days[0] ?? '', maxDate: days.at(-1) ?? '' };
}
