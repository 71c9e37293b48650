import { readdirSync } from 'node:fs';
import { join } from 'node:path';

const folder = join(import.meta.dirname, '../local-shop/demo/photos');

/** Where a photo of the demo customer lies, to be chosen from this computer. */
export const demoPhoto = (file: string): string => join(folder, file);

/** The first of them whose names begin like that. */
export const demoPhotos = (count: number, beginning = ''): string[] =>
  readdirSync(folder)
    .filter((file) => file.startsWith(beginning) && file.endsWith('.jpg'))
    .slice(0, count)
    .map(demoPhoto);
