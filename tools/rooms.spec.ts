import { readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { rooms } from '../oxlint.config.js';
import { filesOf } from './files';

const root = fileURLToPath(new URL('..', import.meta.url));
const folders = [...rooms.map((room) => `web/${room}`), 'host', 'local-shop', 'editions'].map((room) =>
  join(root, room),
);
const roomOf = (path: string) => folders.find((folder) => path.startsWith(`${folder}/`));

// The linter only checks imports that start with "#web/". It would miss "../canvas/editor".
it('keeps relative imports inside their room', () => {
  const strays = folders
    .flatMap((folder) => filesOf(folder, /(?<!\.spec)\.ts$/))
    .flatMap((file) =>
      [...readFileSync(file, 'utf8').matchAll(/(?:from|import) *\(?'(\.[^']*)'/g)]
        .filter(([, path]) => roomOf(resolve(dirname(file), path!)) !== roomOf(file))
        .map(([, path]) => `${file.slice(root.length)}: ${path}`),
    );
  expect(strays).toEqual([]);
});

// The linter finds circles of imports, but doesn't follow `await import(…)`.
it('has no circles of imports behind dynamic ones', () => {
  const imported = /^import (?!type |\{(?:\s*type [^,}]+,?)+\s*\})[^;]*?'([#.][^']*)'|\bimport\('([#.][^']*)'\)/gm;
  const files = new Map(
    filesOf(join(root, 'web'), /(?<!\.spec)\.ts$/).map((file) => [
      file,
      [...readFileSync(file, 'utf8').matchAll(imported)].map(([, path, dynamic]) => {
        const name = path ?? dynamic!;
        return `${name.startsWith('#') ? join(root, name.slice(1)) : resolve(dirname(file), name)}.ts`;
      }),
    ]),
  );
  const isImported = (file: string) => [...files.values()].some((paths) => paths.includes(file));
  // Leaves out files at the ends of the chains of imports until only circles remain.
  for (let count = 0; count !== files.size;) {
    count = files.size;
    for (const [file, paths] of files)
      if (!paths.some((path) => files.has(path)) || !isImported(file)) files.delete(file);
  }
  expect([...files.keys()]).toEqual([]);
});
