import { createHash } from 'node:crypto';
import { createWriteStream, mkdirSync, renameSync, rmSync } from 'node:fs';
import { basename, join } from 'node:path';
import { Readable, Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { DownloadState, OfferedUpdate, UpdateClient } from '../desktop';

/** Description of the newest version, stored as `latest.json` in the feed. */
export interface Release {
  version: string;
  /** File name of the installer in the feed's folder. */
  path: string;
  size: number;
  /** In Base64. */
  sha512: string;
}

export interface FeedOptions {
  /** Address of the feed's folder. */
  feed: string;
  /** The running version. */
  version: string;
  /** Folder for downloads that aren't installed yet. */
  folder: string;
  install(file: string, version: string): void;
}

/** Gets updates from a plain folder on a web server, for desktops without their own updater. */
export class FeedUpdates implements UpdateClient {
  private release?: Release;
  private downloaded?: { readonly file: string; readonly version: string };

  constructor(private readonly options: FeedOptions) {}

  async check(): Promise<OfferedUpdate | null> {
    this.release = (await (await this.fetch('latest.json')).json()) as Release;
    const { version } = this.release;
    return { version, isNewer: version.localeCompare(this.options.version, 'en', { numeric: true }) > 0 };
  }

  async download(progress: (state: DownloadState) => void): Promise<{ version: string; downloadedFile: string }> {
    if (!this.release) throw new Error('Please check for an update first');
    const { version, path, size, sha512 } = this.release;
    const pending = join(this.options.folder, 'pending');
    // Uses only the file name, so that the feed can't choose another folder on this machine.
    const file = join(pending, basename(path));
    mkdirSync(pending, { recursive: true });
    const reply = await this.fetch(path);
    const hash = createHash('sha512');
    const started = Date.now();
    let transferredBytes = 0;
    const counted = new Transform({
      transform(part: Buffer, _encoding, done) {
        hash.update(part);
        transferredBytes += part.length;
        progress({
          percent: Math.min((transferredBytes / size) * 100, 100),
          transferredBytes,
          totalBytes: size,
          bytesPerSecond: transferredBytes / Math.max((Date.now() - started) / 1000, 0.001),
        });
        done(null, part);
      },
    });
    try {
      await pipeline(Readable.fromWeb(reply.body as never), counted, createWriteStream(`${file}.part`));
      if (hash.digest('base64') !== sha512) throw new Error(`sha512 checksum mismatch: ${basename(path)}`);
      renameSync(`${file}.part`, file);
    } catch (error) {
      rmSync(`${file}.part`, { force: true });
      throw error;
    }
    this.downloaded = { file, version };
    return { version, downloadedFile: file };
  }

  install(): void {
    if (this.downloaded) this.options.install(this.downloaded.file, this.downloaded.version);
  }

  private async fetch(name: string): Promise<Response> {
    const reply = await fetch(`${this.options.feed}/${name}`);
    if (!reply.ok) throw new Error(`The update feed answered ${reply.status}`);
    return reply;
  }
}
