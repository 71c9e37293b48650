import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Where the desktop runtime finds the program. */
export const hostEntry = join(root, 'dist/host/main.js');

/** Makes of the host what the desktop runtime can run. Packages stay as they are, beside it. */
export async function bundleHost(): Promise<void> {
  const common = {
    absWorkingDir: root,
    bundle: true,
    platform: 'node',
    outdir: 'dist/host',
    target: 'node22',
  } as const;
  await Promise.all([
    build({ ...common, entryPoints: ['host/electron/main.ts'], format: 'esm', packages: 'external' }),
    // A sandboxed preload script has to be one file of the older kind.
    build({
      ...common,
      entryPoints: ['host/electron/preload.ts'],
      format: 'cjs',
      external: ['electron'],
      outExtension: { '.js': '.cjs' },
    }),
  ]);
}
