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

/** What `npm start -- --watch` keeps up to date. */
export const watchedFolder = join(root, 'dist/watched');
const usesWatched = !!process.env['WATCHED'];

/** Where the built web application lies. */
export const webFolder = usesWatched ? watchedFolder : join(root, 'dist/web');

/** What leads from a crash report to a line of the sources. It lies apart, so that it is neither served nor packed. */
export const mapsFolder = join(root, 'dist/maps');

/** Builds the web application, unless nothing that it is made of has changed. */
export async function build(): Promise<void> {
  if (usesWatched) return catchUp();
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

/** What is known of the watched page. */
interface Watched {
  /** Of the process that watches. */
  pid: number;
  /** When the newest build began, by the clock; 0 before the first one has ended. */
  begun: number;
  isSound: boolean;
}

const watchedNote = join(root, 'dist/watched.json');

export function noteWatched(watched: Watched): void {
  mkdirSync(join(root, 'dist'), { recursive: true });
  // The note is replaced whole, as others read it at any time.
  writeFileSync(`${watchedNote}.new`, JSON.stringify(watched));
  renameSync(`${watchedNote}.new`, watchedNote);
}

/** Has the watched page built once more, with all that changed since a time. Answers the time before which that has not begun. */
export function touchSources(since = Infinity): number {
  const now = new Date();
  const changed = ['web', 'editions'].flatMap((folder) => filesOf(join(root, folder)));
  for (const file of changed) if (statSync(file).mtimeMs >= since) utimesSync(file, now, now);
  utimesSync(join(root, 'web/main.ts'), now, now);
  return now.getTime();
}

/** Waits for a watched page that has every change made so far. */
async function catchUp(): Promise<void> {
  const watcher = watch(join(root, 'dist'));
  const begunAt = async (time: number): Promise<Watched> => {
    for (;;) {
      const watched = JSON.parse(readFileSync(watchedNote, 'utf8')) as Watched;
      // Throws when there is no such process any more.
      process.kill(watched.pid, 0);
      if (watched.begun >= time) return watched;
      await once(watcher, 'change');
    }
  };
  try {
    await begunAt(1);
    // The page that this brings about was begun after the other changes, too.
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
    // Icons and tables of texts are made from the others.
    ...filesOf(join(root, 'web'), /(?<!\.spec\.ts|icons\.svg|assets[\\/]texts[\\/][\w.]+)$/),
  ];
  for (const file of files) hash.update(file.slice(root.length)).update(readFileSync(file));
  return hash.digest('hex');
}
