import type { Invitee } from './projects';
import type { TimeText, WholeText, YesNo } from './texts';

/** A photo of a project. */
export interface ProjectPhoto {
  ID: string;
  /** Stored file name "PHOTO_<uuid>.<ext>". */
  Image: string;
  albumCode: string;
  albumName: string;
  /** File name as uploaded. */
  imageName: string;
  /** File name as uploaded. */
  OriginalImageName: string;
  ImageWidth: WholeText;
  ImageHeight: WholeText;
  RotationAngle: '0' | '90' | '180' | '270';
  imageDate: TimeText;
  /** JSON text of the tags. */
  ExifData: string;
  ImageTag: string;
  ImageType: string;
  /** ISO 8601 UTC. */
  RecAddDate: string;
}

/** A photo in the customer's library. */
export interface LibraryPhoto {
  ID: string;
  /** Album code. */
  Album: string;
  /** Stored file name. */
  Image: string;
  /** Name shown. */
  imageName: string;
  imageDate: TimeText;
  /** The time of `imageDate` once more; not that of the import. */
  imageCreatedDate: TimeText;
  isFavourite: YesNo;
  RotationAngle: 0 | 90 | 180 | 270;
  /** Same as RotationAngle. */
  rotationAngle: 0 | 90 | 180 | 270;
  ImageWidth: number;
  ImageHeight: number;
  /** UserId of the uploader. */
  Username: string;
  /** The album asked for. */
  photoAlbumId: string;
  /** In shared albums. */
  canDelete: boolean;
  usedCounter: number;
  /** ISO 8601 UTC. */
  RecAddDate: string;
}

export interface PhotoAlbum {
  ID: string;
  albumCode: string;
  albumName: string;
  imageCount: number;
  previewURL: string;
  /** Stored file name of the cover photo. */
  Image: string;
  /** ID of the cover photo. */
  thumbId: string;
  RotationAngle: 0 | 90 | 180 | 270;
}

export interface SharedPhotoAlbum {
  ID: string;
  albumName: string;
  imageCount: number;
  previewURL: string;
  Owner: YesNo;
  status: 'Pending' | 'Accepted';
  referenceCode: string;
  textMessages: string;
  email: Invitee[];
}
