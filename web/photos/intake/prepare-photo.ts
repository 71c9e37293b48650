import { scalePhoto } from './scale-photo';
import type { ChosenPhoto } from './read-photo';

/**
 * The picture as it is sent: upright, and not larger than it can be printed. The file itself where that is what it is
 * already, because each new JPEG costs quality, and where it can't be made smaller.
 */
export async function preparePhoto({ file, record, isAsSent }: ChosenPhoto): Promise<Blob> {
  if (isAsSent) return file;
  return (await scalePhoto(file, record)) ?? file;
}
