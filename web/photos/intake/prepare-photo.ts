import { bytesToDecode } from '../pictures/decode';
import { decoding } from './look-at-photo';
import type { ChosenPhoto } from './read-photo';
import { scalePhoto } from './scale-photo';

/**
 * Returns the picture to upload: upright, and no larger than it can be printed. Returns the file itself if it is like
 * that already, because each new JPEG costs quality, or if scaling fails.
 */
export async function preparePhoto({ file, data, record, isAsSent }: ChosenPhoto): Promise<Blob> {
  if (isAsSent) return file;
  return (await decoding.run(bytesToDecode(data, record), () => scalePhoto(file, data, record))) ?? file;
}
