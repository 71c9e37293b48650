import { existsSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const folder = join(root, 'dist/program');
const note = join(folder, 'sources.json');

/**
 * Bundles `start.ts` with the parts of the host and local shop that it needs, and returns its address. Bundles again
 * only if a source has changed.
 */
export async function bundledProgram() {
  if (!isCurrent()) await bundle();
  return pathToFileURL(join(folder, 'start.js')).href;
}

function isCurrent() {
  if (!existsSync(note)) return false;
  const { bundledIn, states } = JSON.parse(readFileSync(note, 'utf8'));
  // The bundle contains absolute paths, so a folder that was moved or copied needs its own.
  return bundledIn === root && states.every(([file, state]) => stateOf(file) === state);
}

const stateOf = (file) => {
  const { mtimeMs, size } = statSync(join(root, file), { throwIfNoEntry: false }) ?? {};
  return `${mtimeMs} ${size}`;
};

async function bundle() {
  const { build } = await import('esbuild');
  rmSync(folder, { recursive: true, force: true });
  const { metafile } = await build({
    absWorkingDir: root,
    entryPoints: ['tools/start.ts', 'tools/shop-thread.ts'],
    outdir: folder,
    bundle: true,
    splitting: true,
    format: 'esm',
    platform: 'node',
    target: 'node20',
    metafile: true,
    logLevel: 'error',
    // Packages that load their own files, or that are large and rarely needed.
    external: ['@angular/build', 'esbuild', 'heic-decode', 'node-sqlite3-wasm', 'playwright', 'rolldown', 'sharp'],
    // CommonJS packages need a `require` function.
    banner: {
      js: `import { createRequire as requireFrom } from 'node:module';\nconst require = requireFrom(import.meta.url);`,
    },
    plugins: [{ name: 'places', setup: keepPlaces }],
  });
  const sources = Object.keys(metafile.inputs).filter((file) => !file.startsWith('node_modules/'));
  const states = [...sources, 'package-lock.json'].map((file) => [file, stateOf(file)]);
  writeFileSync(note, JSON.stringify({ bundledIn: root, states }));
}

/** Replaces `import.meta` paths, so that bundled sources still find the files in their original folder. */
function keepPlaces(build) {
  build.onLoad({ filter: /\.(ts|mjs)$/ }, ({ path }) => {
    if (path.includes('node_modules')) return undefined;
    const contents = readFileSync(path, 'utf8')
      .replaceAll('import.meta.url', JSON.stringify(pathToFileURL(path).href))
      .replaceAll('import.meta.dirname', JSON.stringify(dirname(path)));
    return { contents, loader: 'ts' };
  });
}
