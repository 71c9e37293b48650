import type { PhotoAnalysis } from './photo-analysis';
import type { Size } from './project';

/** A customer's photo as the program holds it, from the moment it was chosen. Its key is `Image`. */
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
  /** Quarter turns that the customer gave it since intake. */
  readonly rotation: 0 | 90 | 180 | 270;
  /** When it was taken, as "YYYY-MM-DD HH:mm:ss"; the file's date where the photo has none. */
  readonly imageDate: string;
  readonly exif?: Readonly<Record<string, unknown>>;
  readonly analysis?: PhotoAnalysis;
  readonly isFavourite?: boolean;
  /** Number of the customer who uploaded it: in shared albums, photos of several people lie together. */
  readonly uploader?: string;
  /** A picture on this computer that stands in until the shop has the photo. */
  readonly localUrl?: string;
  readonly upload: 'waiting' | 'sending' | 'done' | 'failed';
}

/**
 * Whether there is a picture of it by now: phones' photos have none before they are converted or stored, and the largest
 * photos none before they are stored.
 */
export const canBeSeen = ({ localUrl, upload }: PhotoRecord): boolean => !!localUrl || upload === 'done';

/** A photo that the shop doesn't have won't be printed. */
export const isLost = (photo?: PhotoRecord): boolean => !photo || photo.upload === 'failed';

export const photoSize = (photo: PhotoRecord): Size =>
  photo.rotation % 180 ? { width: photo.height, height: photo.width } : { width: photo.width, height: photo.height };
