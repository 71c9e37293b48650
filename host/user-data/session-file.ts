import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Cipher } from '../desktop';

/** Stores an encrypted text across restarts. By default this is the signed-in session. */
export class SessionFile {
  private readonly path: string;
  private readonly cipher: Promise<Cipher>;
  /** The last text of this run, because the page reads it again at every reload, even if writing to disk failed. */
  private kept?: string | null;
  /** Queues the writes, so that they reach the disk in order. */
  private writing: Promise<unknown> = Promise.resolve();

  constructor(folder: string, system?: Promise<Cipher | undefined>, name = 'userInfo.enc') {
    this.path = join(folder, name);
    this.cipher = Promise.resolve(system).then((cipher) => cipher ?? keyFileCipher(folder));
  }

  async load(): Promise<string | null> {
    if (this.kept === undefined && existsSync(this.path)) {
      const text = await (await this.cipher).decrypt(readFileSync(this.path));
      // Another text may have been saved in the meantime.
      return this.kept === undefined ? text : this.kept;
    }
    return this.kept ?? null;
  }

  save(text: string): Promise<void> {
    this.kept = text;
    return this.afterOthers(async () => {
      const bytes = await (await this.cipher).encrypt(text);
      // Writes to a new file first. If the program ends halfway, the old file is still complete.
      writeFileSync(`${this.path}.new`, bytes, { mode: 0o600 });
      renameSync(`${this.path}.new`, this.path);
    });
  }

  clear(): Promise<void> {
    this.kept = null;
    return this.afterOthers(async () => rmSync(this.path, { force: true }));
  }

  private afterOthers(write: () => Promise<void>): Promise<void> {
    const written = this.writing.then(write);
    this.writing = written.catch(() => undefined);
    return written;
  }
}

const keyBytes = 32;

/** Encrypts with a key from a file that only the user can read, for systems without their own encryption. */
function keyFileCipher(folder: string): Cipher {
  const path = join(folder, 'session.key');
  const key = (): Buffer => {
    const kept = existsSync(path) ? readFileSync(path) : undefined;
    // The key is incomplete if the disk was full when it was written.
    if (kept?.length === keyBytes) return kept;
    const fresh = randomBytes(keyBytes);
    mkdirSync(folder, { recursive: true });
    writeFileSync(path, fresh, { mode: 0o600 });
    return fresh;
  };
  return {
    async encrypt(text) {
      const start = randomBytes(12);
      const cipher = createCipheriv('aes-256-gcm', key(), start);
      const bytes = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return Buffer.concat([start, cipher.getAuthTag(), bytes]);
    },
    async decrypt(bytes) {
      const cipher = createDecipheriv('aes-256-gcm', key(), bytes.subarray(0, 12), { authTagLength: 16 });
      cipher.setAuthTag(bytes.subarray(12, 28));
      return cipher.update(bytes.subarray(28), undefined, 'utf8') + cipher.final('utf8');
    },
  };
}
