import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import {
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
  watch,
  writeFileSync,
} from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { filesOf } from './files';
import { writeIcons } from './icons';
import { writeTexts } from './texts';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Folder of the page that `npm start -- --watch` keeps up to date. */
export const watchedFolder = join(root, 'dist/watched');
const usesWatched = !!process.env['WATCHED'];

/** Folder of the built web application. */
export const webFolder = usesWatched ? watchedFolder : join(root, 'dist/web');

/**
 * Folder of the source maps, which lead from a crash report to the source. Separate from the web application, so that
 * they are neither served nor packaged.
 */
export const mapsFolder = join(root, 'dist/maps');

/** Builds the web application, unless none of its sources have changed. */
export async function build(): Promise<void> {
  if (usesWatched) return waitForWatchedBuild();
  const stamp = join(root, 'dist/web.stamp');
  const sources = fingerprint();
  if (existsSync(stamp) && existsSync(join(webFolder, 'index.html')) && readFileSync(stamp, 'utf8') === sources) return;
  console.log('Building the web application …');
  rmSync(stamp, { force: true });
  writeIcons(root);
  writeTexts(root);
  execFileSync(process.execPath, [join(root, 'node_modules/@angular/cli/bin/ng.js'), 'build', '--progress=false'], {
    cwd: root,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  const { joinChunks } = await import('./join-chunks');
  await joinChunks(webFolder);
  rmSync(mapsFolder, { recursive: true, force: true });
  for (const map of filesOf(webFolder, /\.map$/)) {
    const place = join(mapsFolder, relative(webFolder, map));
    mkdirSync(dirname(place), { recursive: true });
    renameSync(map, place);
  }
  writeFileSync(stamp, sources);
}

/** State of the page that `--watch` builds. */
interface Watched {
  /** ID of the watching process. */
  pid: number;
  /** Start time of the latest build. 0 until the first build has finished. */
  begun: number;
  isSound: boolean;
}

const watchedNote = join(root, 'dist/watched.json');

export function writeWatchedState(watched: Watched): void {
  mkdirSync(join(root, 'dist'), { recursive: true });
  // Replaces the whole file at once, because other processes may read it at any time.
  writeFileSync(`${watchedNote}.new`, JSON.stringify(watched));
  renameSync(`${watchedNote}.new`, watchedNote);
}

/**
 * Makes the watcher build the page again with all changes since a time. Returns the time after which that build will
 * start.
 */
export function touchSources(since = Infinity): number {
  const now = new Date();
  const changed = ['web', 'editions'].flatMap((folder) => filesOf(join(root, folder)));
  for (const file of changed) if (statSync(file).mtimeMs >= since) utimesSync(file, now, now);
  utimesSync(join(root, 'web/main.ts'), now, now);
  return now.getTime();
}

/** Waits until the watched page contains all changes made so far. */
async function waitForWatchedBuild(): Promise<void> {
  const watcher = watch(join(root, 'dist'));
  const begunAt = async (time: number): Promise<Watched> => {
    for (;;) {
      const watched = JSON.parse(readFileSync(watchedNote, 'utf8')) as Watched;
      // Throws if the process no longer exists.
      process.kill(watched.pid, 0);
      if (watched.begun >= time) return watched;
      await once(watcher, 'change');
    }
  };
  try {
    await begunAt(1);
    // Touching the sources starts a build that also contains all earlier changes.
    const { isSound } = await begunAt(touchSources());
    if (!isSound) throw new Error('The page has faults, which `npm start -- --watch` names.');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code) throw new Error('`npm start -- --watch` has to run.', { cause: error });
    throw error;
  } finally {
    watcher.close();
  }
}

export function fingerprint(): string {
  const hash = createHash('sha1');
  const files = [
    ...['angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.web.json'].map((file) => join(root, file)),
    ...['host/bridge-contract.ts', 'tools/join-chunks.ts'].map((file) => join(root, file)),
    ...filesOf(join(root, 'editions')),
    // The icon sheet and text tables are left out because they are generated.
    ...filesOf(join(root, 'web'), /(?<!\.spec\.ts|icons\.svg|assets[\\/]texts[\\/][\w.]+)$/),
  ];
  for (const file of files) hash.update(file.slice(root.length)).update(readFileSync(file));
  return hash.digest('hex');
}
