import { fileURLToPath } from 'node:url';
import { build, type BuildOptions } from 'esbuild';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Makes of the host what the desktop runtime can run, with every package that it needs. */
export async function bundleHost(folder: string): Promise<void> {
  const common: BuildOptions = {
    absWorkingDir: root,
    bundle: true,
    platform: 'node',
    outdir: folder,
    target: 'node22',
    external: ['electron'],
    logLevel: 'error',
  };
  await Promise.all([
    build({
      ...common,
      entryPoints: ['host/electron/main.ts'],
      format: 'esm',
      // Packages of the older kind ask for Node's modules by this name.
      banner: { js: `import { createRequire } from 'node:module';\nconst require = createRequire(import.meta.url);` },
    }),
    // A sandboxed preload script has to be one file of the older kind.
    build({
      ...common,
      entryPoints: ['host/electron/preload.ts'],
      format: 'cjs',
      outExtension: { '.js': '.cjs' },
    }),
  ]);
}
