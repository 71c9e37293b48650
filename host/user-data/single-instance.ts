import { createHash } from 'node:crypto';
import { mkdirSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir, userInfo } from 'node:os';
import { join } from 'node:path';

export interface Instance {
  /** Registers a listener for the command-line arguments of later starts. */
  onSecondStart(listener: (args: readonly string[]) => void): void;
  close(): void;
}

/**
 * Ensures that only one program runs per data folder. If another one is running, passes it the arguments and returns
 * undefined. This program must then end.
 */
export async function claimInstance(folder: string, args: readonly string[]): Promise<Instance | undefined> {
  mkdirSync(folder, { recursive: true });
  const address = socketOf(folder);
  let listener: ((args: readonly string[]) => void) | undefined;
  const early: (readonly string[])[] = [];
  const server = createServer((socket) => {
    let text = '';
    socket.setEncoding('utf8');
    socket.on('data', (part) => (text += part));
    socket.on('error', () => {});
    socket.on('end', () => {
      const second = readArguments(text);
      if (!second) return;
      if (listener) listener(second);
      else early.push(second);
    });
  });
  // The socket may be left over from a killed program, in which case nobody answers.
  if (!(await listen(server, address))) {
    if (await tell(address, args)) return undefined;
    rmSync(address, { force: true });
    if (!(await listen(server, address))) return undefined;
  }
  server.unref();
  return {
    onSecondStart(callback) {
      listener = callback;
      for (const second of early.splice(0)) callback(second);
    },
    close: () => void server.close(),
  };
}

function socketOf(folder: string): string {
  const name = createHash('sha1').update(folder).digest('hex').slice(0, 16);
  if (process.platform === 'win32') return `\\\\.\\pipe\\photo-shop-${userInfo().username}-${name}`;
  const path = join(folder, 'instance.sock');
  // Operating systems limit the length of socket paths.
  return path.length < 100 ? path : join(tmpdir(), `photo-shop-${name}.sock`);
}

const listen = (server: Server, address: string): Promise<boolean> =>
  new Promise((resolve, reject) => {
    const failed = (error: NodeJS.ErrnoException): void =>
      error.code === 'EADDRINUSE' ? resolve(false) : reject(error);
    server.once('error', failed);
    server.listen(address, () => {
      server.off('error', failed);
      resolve(true);
    });
  });

const tell = (address: string, args: readonly string[]): Promise<boolean> =>
  new Promise((resolve) => {
    const socket = connect(address, () => socket.end(JSON.stringify(args), () => resolve(true)));
    socket.once('error', () => resolve(false));
  });

function readArguments(text: string): readonly string[] | undefined {
  try {
    const args: unknown = JSON.parse(text);
    return Array.isArray(args) ? args.filter((arg) => typeof arg === 'string') : undefined;
  } catch {
    return undefined;
  }
}
