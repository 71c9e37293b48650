import type { LibraryPhoto, ProjectPhoto } from '#web/api/records/photos';
import type { PhotoRecord } from '#web/document/photo-record';
import { readPhotoDate } from './intake/photo-date';

/** A photo as the shop lists it, in the library or in a project. */
export const fromLibrary = (photo: LibraryPhoto | ProjectPhoto): PhotoRecord => ({
  Image: photo.Image,
  ID: String(photo.ID),
  albumCode: 'Album' in photo ? photo.Album : photo.albumCode,
  imageName: photo.imageName,
  width: Number(photo.ImageWidth) || 0,
  height: Number(photo.ImageHeight) || 0,
  rotation: turnOf(photo.RotationAngle),
  imageDate: readPhotoDate(photo.imageDate) ?? '',
  isFavourite: 'isFavourite' in photo && photo.isFavourite === 'Yes',
  uploader: 'Username' in photo ? photo.Username : undefined,
  upload: 'done',
});

function turnOf(angle: unknown): PhotoRecord['rotation'] {
  const turn = Number(angle);
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}
