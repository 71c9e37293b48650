import type { DataService } from '#web/api/data-service';
import type { LibraryPhoto, ProjectPhoto } from '#web/api/records/photos';
import type { PhotoRecord } from '#web/document/photo-record';
import { readPhotoDate } from './intake/photo-date';

/** Converts a photo from the shop's list of a library or project. */
export const fromLibrary = (photo: LibraryPhoto | ProjectPhoto): PhotoRecord => ({
  Image: photo.Image,
  ID: String(photo.ID),
  albumCode: 'Album' in photo ? photo.Album : photo.albumCode,
  imageName: photo.imageName,
  width: Number(photo.ImageWidth) || 0,
  height: Number(photo.ImageHeight) || 0,
  rotation: turnOf(photo.RotationAngle),
  imageDate: readPhotoDate(photo.imageDate) ?? '',
  exif: 'ExifData' in photo ? tagsOf(photo.ExifData) : undefined,
  isFavourite: 'isFavourite' in photo && photo.isFavourite === 'Yes',
  uploader: 'Username' in photo ? photo.Username : undefined,
  upload: 'done',
});

/**
 * Adds the tags of their files to photos of the library. The library's lists lack them, and their date may be that of a
 * copy. Photos stay unchanged if the shop doesn't answer.
 */
export async function withTags(
  shop: Pick<DataService, 'loadImagesByIds'>,
  photos: readonly PhotoRecord[],
): Promise<readonly PhotoRecord[]> {
  const unknown = photos.filter(({ exif, upload }) => !exif && upload === 'done');
  if (!unknown.length) return photos;
  const reply = await shop.loadImagesByIds({ ids: unknown.map(({ Image }) => Image).join(',') });
  const tags = new Map((reply.success ? reply.images : []).map((photo) => [photo.Image, fromLibrary(photo).exif]));
  return photos.map((photo) => ({ ...photo, exif: photo.exif ?? tags.get(photo.Image) }));
}

function tagsOf(text: string): PhotoRecord['exif'] {
  try {
    const tags: unknown = JSON.parse(text);
    return tags && typeof tags === 'object' ? (tags as PhotoRecord['exif']) : undefined;
  } catch {
    return undefined;
  }
}

function turnOf(angle: unknown): PhotoRecord['rotation'] {
  const turn = Number(angle);
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}
