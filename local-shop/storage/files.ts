import { mkdtempSync } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { Refusal } from '../fields';

/** Documents and pictures under the data folder, named by paths such as "projects/<albumCode>/project.xml". */
export class DataFiles {
  private readonly temporary: boolean;
  readonly folder: string;

  /** Without a folder the files live in one of their own, until `close`. */
  constructor(folder?: string) {
    this.temporary = !folder;
    this.folder = resolve(folder ?? mkdtempSync(join(tmpdir(), 'local-shop-')));
  }

  /** Where the file lies on disk. Names come from requests, so one that could lead elsewhere is refused. */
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
      // What a full disk has taken of it would keep the disk full.
      await rm(unfinished, { force: true });
      throw error;
    }
  }

  /** Removes a file, or a folder with all it holds. */
  async remove(name: string): Promise<void> {
    await rm(this.path(name), { recursive: true, force: true });
  }

  async close(): Promise<void> {
    // A picture that was asked for last may still be on its way to the disk.
    if (this.temporary) await rm(this.folder, { recursive: true, force: true, maxRetries: 10 });
  }
}
