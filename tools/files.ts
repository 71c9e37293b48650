import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Returns all files below a folder whose path matches, in a stable order. */
export const filesOf = (folder: string, wanted = /./): string[] =>
  readdirSync(folder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
    .filter((file) => wanted.test(file))
    .sort();
