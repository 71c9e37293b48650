import { mkdtempSync } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { Refusal } from '../fields';

/** Documents and pictures under the data folder, named by paths such as "projects/<albumCode>/project.xml". */
export class DataFiles {
  private readonly temporary: boolean;
  readonly folder: string;

  /** Without a folder, the files are in a temporary folder until `close`. */
  constructor(folder?: string) {
    this.temporary = !folder;
    this.folder = resolve(folder ?? mkdtempSync(join(tmpdir(), 'local-shop-')));
  }

  /** Path of the file on disk. Names come from requests, so a name that could lead outside the folder is refused. */
  path(name: string): string {
    if (!name || /(^|[\\/])\.\.?([\\/]|$)|[\\\0]|^\/|\/$/.test(name)) throw new Refusal('This name is not allowed.');
    return join(this.folder, name);
  }

  async read(name: string): Promise<Buffer | undefined> {
    try {
      return await readFile(this.path(name));
    } catch (error) {
      if (error instanceof Error && 'code' in error && error.code === 'ENOENT') return undefined;
      throw error;
    }
  }

  /** Writes the whole file or, when that fails, leaves the old one. */
  async write(name: string, content: Uint8Array | string): Promise<void> {
    const path = this.path(name);
    const unfinished = `${path}.${crypto.randomUUID()}.part`;
    await mkdir(dirname(path), { recursive: true });
    try {
      await writeFile(unfinished, content);
      await rename(unfinished, path);
    } catch (error) {
      // On a full disk, the unfinished file would take up the remaining space.
      await rm(unfinished, { force: true });
      throw error;
    }
  }

  /** Removes a file, or a folder with all it holds. */
  async remove(name: string): Promise<void> {
    await rm(this.path(name), { recursive: true, force: true });
  }

  async close(): Promise<void> {
    // Retries, because the last requested picture may still be written to the folder.
    if (this.temporary) await rm(this.folder, { recursive: true, force: true, maxRetries: 10 });
  }
}
