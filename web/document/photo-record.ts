import type { PhotoAnalysis } from './photo-analysis';
import type { Size } from './project';

/** A customer's photo from the moment it is chosen. `Image` is its key. */
export interface PhotoRecord {
  /** Stored file name: "PHOTO_", a UUID and the extension. The client makes it, so it is known before the upload. */
  readonly Image: string;
  /** Number of the photo in the shop; empty until it is uploaded. */
  readonly ID: string;
  readonly albumCode: string;
  /** File name as the customer knows it. */
  readonly imageName: string;
  /** Pixels of the upright photo; 0 while unknown. */
  readonly width: number;
  readonly height: number;
  /** The rotation that the customer has applied since adding the photo, in degrees. */
  readonly rotation: 0 | 90 | 180 | 270;
  /** When the photo was taken, as "YYYY-MM-DD HH:mm:ss". The date of the file if the photo has none. */
  readonly imageDate: string;
  readonly exif?: Readonly<Record<string, unknown>>;
  readonly analysis?: PhotoAnalysis;
  readonly isFavourite?: boolean;
  /** Number of the customer who uploaded the photo. Shared albums have photos of several customers. */
  readonly uploader?: string;
  /** A picture on this computer that is shown until the shop has the photo. */
  readonly localUrl?: string;
  readonly upload: 'waiting' | 'sending' | 'done' | 'failed';
}

/**
 * Whether the photo can be shown yet. Photos in phone formats must be converted or uploaded first, and the largest
 * photos must be uploaded.
 */
export const canBeSeen = ({ localUrl, upload }: PhotoRecord): boolean => !!localUrl || upload === 'done';

/** Whether a photo can't be printed because the shop doesn't have it. */
export const isLost = (photo?: PhotoRecord): boolean => !photo || photo.upload === 'failed';

export const photoSize = (photo: PhotoRecord): Size =>
  photo.rotation % 180 ? { width: photo.height, height: photo.width } : { width: photo.width, height: photo.height };
