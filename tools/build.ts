import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync, rmSync, utimesSync, watch, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { filesOf } from './files';
import { writeIcons } from './icons';

const root = fileURLToPath(new URL('..', import.meta.url));

/** What `npm start -- --watch` keeps up to date; the note says when the newest was begun, and whether it is sound. */
export const watchedFolder = join(root, 'dist/watched');
export const watchedStamp = join(root, 'dist/watched.stamp');
const usesWatched = !!process.env['WATCHED'];

/** Where the built web application lies. */
export const webFolder = usesWatched ? watchedFolder : join(root, 'dist/web');

/** Builds the web application, unless nothing that it is made of has changed. */
export async function build(): Promise<void> {
  if (usesWatched) return catchUp();
  const stamp = join(root, 'dist/web.stamp');
  const sources = fingerprint();
  if (existsSync(stamp) && existsSync(join(webFolder, 'index.html')) && readFileSync(stamp, 'utf8') === sources) return;
  console.log('Building the web application …');
  rmSync(stamp, { force: true });
  writeIcons(root);
  execFileSync(process.execPath, [join(root, 'node_modules/@angular/cli/bin/ng.js'), 'build', '--progress=false'], {
    cwd: root,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  const { joinChunks } = await import('./join-chunks');
  await joinChunks(webFolder);
  writeFileSync(stamp, sources);
}

/** Waits for a watched page that has every change made so far. */
async function catchUp(): Promise<void> {
  const now = new Date();
  const signal = AbortSignal.timeout(120_000);
  const watcher = watch(join(root, 'dist'));
  const newest = (): string[] => (existsSync(watchedStamp) ? readFileSync(watchedStamp, 'utf8').split(' ') : []);
  // The page that this brings about was begun after the other changes, too.
  utimesSync(join(root, 'web/main.ts'), now, now);
  try {
    while (!(Number(newest()[0]) >= now.getTime())) await once(watcher, 'change', { signal });
  } catch (cause) {
    throw new Error('No page is being watched here: `npm start -- --watch` has to run.', { cause });
  } finally {
    watcher.close();
  }
  if (newest()[1] !== 'sound') throw new Error('The page has faults, which `npm start -- --watch` names.');
}

export function fingerprint(): string {
  const hash = createHash('sha1');
  const files = [
    ...['angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.web.json'].map((file) => join(root, file)),
    ...['host/bridge-contract.ts', 'tools/join-chunks.ts'].map((file) => join(root, file)),
    ...filesOf(join(root, 'editions')),
    // The icons are made from the others.
    ...filesOf(join(root, 'web'), /(?<!\.spec\.ts|icons\.svg)$/),
  ];
  for (const file of files) hash.update(file.slice(root.length)).update(readFileSync(file));
  return hash.digest('hex');
}
