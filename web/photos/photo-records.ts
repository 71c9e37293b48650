import type { LibraryPhoto } from '#web/api/records/photos';
import { PhotoRecord } from '#web/document/photo-record';

/** A photo as the shop lists it. */
export const fromLibrary = (photo: LibraryPhoto): PhotoRecord => ({
  Image: photo.Image,
  ID: String(photo.ID),
  albumCode: photo.Album,
  imageName: photo.imageName,
  width: Number(photo.ImageWidth) || 0,
  height: Number(photo.ImageHeight) || 0,
  rotation: turnOf(photo.RotationAngle),
  imageDate: photo.imageDate,
  isFavourite: photo.isFavourite === 'Yes',
  upload: 'done',
});

function turnOf(angle: unknown): PhotoRecord['rotation'] {
  const turn = Number(angle);
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}
