import { bytesToDecode } from '../pictures/decode';
import { decoding } from './look-at-photo';
import type { ChosenPhoto } from './read-photo';
import { scalePhoto } from './scale-photo';

/**
 * The picture as it is sent: upright, and not larger than it can be printed. The file itself where that is what it is
 * already, because each new JPEG costs quality, and where it can't be made smaller.
 */
export async function preparePhoto({ file, data, record, isAsSent }: ChosenPhoto): Promise<Blob> {
  if (isAsSent) return file;
  return (await decoding.run(bytesToDecode(data, record), () => scalePhoto(file, data, record))) ?? file;
}
