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
