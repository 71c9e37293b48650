import { readdirSync } from 'node:fs';
import { join } from 'node:path';

const folder = join(import.meta.dirname, '../local-shop/demo/photos');

/** Returns the path of one of the demo customer's photos, for choosing it from this computer. */
export const demoPhoto = (file: string): string => join(folder, file);

/** Returns the paths of the first demo photos whose names start with a prefix. */
export const demoPhotos = (count: number, beginning = ''): string[] =>
  readdirSync(folder)
    .filter((file) => file.startsWith(beginning) && file.endsWith('.jpg'))
    .slice(0, count)
    .map(demoPhoto);
