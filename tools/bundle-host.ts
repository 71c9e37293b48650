import { build, type BuildOptions } from 'esbuild';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Bundles the host for Electron. Returns the names of all packages in the bundle. */
export async function bundleHost(folder: string): Promise<readonly string[]> {
  const common: BuildOptions = {
    absWorkingDir: root,
    bundle: true,
    platform: 'node',
    outdir: folder,
    target: 'node22',
    external: ['electron'],
    logLevel: 'error',
    metafile: true,
  };
  const bundles = await Promise.all([
    build({
      ...common,
      entryPoints: ['host/electron/main.ts'],
      format: 'esm',
      // CommonJS packages need a `require` function.
      banner: { js: `import { createRequire } from 'node:module';\nconst require = createRequire(import.meta.url);` },
    }),
    // A sandboxed preload script must be a single CommonJS file.
    build({
      ...common,
      entryPoints: ['host/electron/preload.ts'],
      format: 'cjs',
      outExtension: { '.js': '.cjs' },
    }),
  ]);
  const inputs = bundles.flatMap(({ metafile }) => Object.keys(metafile!.inputs));
  const packageOf = (input: string) => /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(input)?.[1] ?? [];
  return [...new Set(inputs.flatMap(packageOf))].sort();
}
