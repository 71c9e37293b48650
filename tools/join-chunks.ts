import { existsSync, readFileSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

interface Modules {
  getModuleInfo(id: string): { importedIds: string[]; dynamicallyImportedIds: string[] } | null;
}

/**
 * Joins the scripts that the program needs at start into one file. The build creates about fifty, which would load one
 * after another. Uses the bundler that Angular's builder installs, to avoid a second copy.
 */
export async function joinChunks(folder: string): Promise<void> {
  const main = join(folder, 'main.js');
  let program: Set<string> | undefined;
  const joined = new Set<string>();
  const build = await rolldown({
    input: main,
    logLevel: 'silent',
    // Keeps the bundler from adding a replacement for `require`, which these scripts don't need.
    transform: { define: { require: 'undefined' } },
    plugins: [
      {
        name: 'maps',
        // The source maps are next to the chunks, but the chunks don't refer to them.
        load(id) {
          if (!existsSync(`${id}.map`)) return null;
          joined.add(id).add(`${id}.map`);
          return { code: readFileSync(id, 'utf8'), map: readFileSync(`${id}.map`, 'utf8') };
        },
      },
    ],
  });
  const { output } = await build.write({
    dir: folder,
    sourcemap: 'hidden',
    minify: { compress: false, mangle: false },
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: [
        {
          name: (id, modules) => ((program ??= beginning(main, modules)).has(id) ? 'program' : null),
        },
      ],
    },
  });
  const written = new Set(output.map(({ fileName }) => join(folder, fileName)));
  for (const chunk of [...joined, ...(await build.watchFiles)]) if (!written.has(chunk)) rmSync(chunk, { force: true });
  await build.close();
  // A single import of the framework would exceed this size, and the first picture would have to wait for it.
  if (statSync(main).size > 50_000) throw new Error('`web/main.ts` brings more than the first picture needs.');
}

/** Returns the modules that the first script loads right away, without the script's own imports. */
function beginning(main: string, modules: Modules): Set<string> {
  const needs = (ids: readonly string[], known = new Set<string>()): Set<string> => {
    for (const id of ids) if (!known.has(id)) needs(modules.getModuleInfo(id)?.importedIds ?? [], known.add(id));
    return known;
  };
  const first = needs([main]);
  const later = [...first].flatMap((id) => modules.getModuleInfo(id)?.dynamicallyImportedIds ?? []);
  return new Set([...needs(later)].filter((id) => !first.has(id)));
}
