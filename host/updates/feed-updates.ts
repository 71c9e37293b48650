import { createHash } from 'node:crypto';
import { createWriteStream, mkdirSync, renameSync, rmSync } from 'node:fs';
import { basename, join } from 'node:path';
import { Readable, Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { DownloadState, OfferedUpdate, UpdateClient } from '../desktop';

/** What a feed says of its newest version, at `latest.json`. */
export interface Release {
  version: string;
  /** Name of the installer, beside the feed. */
  path: string;
  size: number;
  /** In Base64. */
  sha512: string;
}

export interface FeedOptions {
  /** Address of the feed's folder. */
  feed: string;
  /** The version that runs. */
  version: string;
  /** Where downloads lie until they are installed. */
  folder: string;
  install(file: string, version: string): void;
}

/** Updates from a plain folder on a web server, for desktops that bring no update client. */
export class FeedUpdates implements UpdateClient {
  private release?: Release;
  private downloaded?: string;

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
    // The feed names a file, never a place on this machine.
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
    this.downloaded = file;
    return { version, downloadedFile: file };
  }

  install(): void {
    if (this.downloaded && this.release) this.options.install(this.downloaded, this.release.version);
  }

  private async fetch(name: string): Promise<Response> {
    const reply = await fetch(`${this.options.feed}/${name}`);
    if (!reply.ok) throw new Error(`The update feed answered ${reply.status}`);
    return reply;
  }
}
