import type { LibraryPhoto, ProjectPhoto } from '#web/api/records/photos';
import type { PhotoRecord } from '#web/document/photo-record';
import { readPhotoDate } from '../intake/photo-date';

/** A photo as the shop tells of it, in its library or in a project. */
export function storedPhoto(photo: LibraryPhoto | ProjectPhoto): PhotoRecord {
  return {
    Image: photo.Image,
    ID: photo.ID,
    albumCode: 'albumCode' in photo ? photo.albumCode : photo.Album,
    imageName: photo.imageName,
    width: Number(photo.ImageWidth) || 0,
    height: Number(photo.ImageHeight) || 0,
    rotation: quarterTurns(Number(photo.RotationAngle)),
    imageDate: readPhotoDate(photo.imageDate) ?? '',
    isFavourite: 'isFavourite' in photo && photo.isFavourite === 'Yes',
    upload: 'done',
  };
}

/** A turn that is no quarter turn can't be shown: the photo stays upright. */
function quarterTurns(angle: number): PhotoRecord['rotation'] {
  const turn = ((angle % 360) + 360) % 360;
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}
