import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { filesOf } from './files';
import { writeIcons } from './icons';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Where the built web application lies. */
export const webFolder = join(root, 'dist/web');

/** Builds the web application, unless nothing that it is made of has changed. */
export async function build(): Promise<void> {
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

function fingerprint(): string {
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
