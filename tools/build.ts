import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { filesOf } from './files';
import { writeIcons } from './icons';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Where the built web application lies. */
export const webFolder = join(root, 'dist/web');

/** Builds the web application, unless nothing that it is made of has changed. */
export function build(): void {
  const stamp = join(root, 'dist/web.stamp');
  const sources = fingerprint();
  if (existsSync(stamp) && existsSync(join(webFolder, 'index.html')) && readFileSync(stamp, 'utf8') === sources) return;
  console.log('Building the web application …');
  rmSync(stamp, { force: true });
  writeIcons(root);
  execFileSync(process.execPath, [join(root, 'node_modules/@angular/cli/bin/ng.js'), 'build', '--progress=false'], {
    cwd: root,
    // One file to begin with instead of fifteen: the first page is there much sooner.
    env: { ...process.env, NG_BUILD_OPTIMIZE_CHUNKS: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  mkdirSync(join(root, 'dist'), { recursive: true });
  writeFileSync(stamp, sources);
}

function fingerprint(): string {
  const hash = createHash('sha1');
  const files = [
    ...['angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.web.json', 'host/bridge-contract.ts'].map(
      (file) => join(root, file),
    ),
    ...filesOf(join(root, 'editions')),
    // The icons are made from the others.
    ...filesOf(join(root, 'web'), /(?<!\.spec\.ts|icons\.svg)$/),
  ];
  for (const file of files) hash.update(file.slice(root.length)).update(readFileSync(file));
  return hash.digest('hex');
}
