import { existsSync, readFileSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

interface Modules {
  getModuleInfo(id: string): { importedIds: string[]; dynamicallyImportedIds: string[] } | null;
}

/**
 * Joins what the program begins with into one file. The build leaves it in fifty, which arrive one after the other.
 * The bundler is the one that the builder brings, in its version, so that it is installed only once.
 */
export async function joinChunks(folder: string): Promise<void> {
  const main = join(folder, 'main.js');
  let program: Set<string> | undefined;
  const joined = new Set<string>();
  const build = await rolldown({
    input: main,
    logLevel: 'silent',
    // The bundler would bring a substitute for `require`, which only older scripts have.
    transform: { define: { require: 'undefined' } },
    plugins: [
      {
        name: 'maps',
        // The builder's maps lie beside its chunks, which don't name them.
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
  // One import of the framework is enough, and the first picture waits for all of it.
  if (statSync(main).size > 50_000) throw new Error('`web/main.ts` brings more than the first picture needs.');
}

/** What the first script loads at once, without what it needs itself. */
function beginning(main: string, modules: Modules): Set<string> {
  const needs = (ids: readonly string[], known = new Set<string>()): Set<string> => {
    for (const id of ids) if (!known.has(id)) needs(modules.getModuleInfo(id)?.importedIds ?? [], known.add(id));
    return known;
  };
  const first = needs([main]);
  const later = [...first].flatMap((id) => modules.getModuleInfo(id)?.dynamicallyImportedIds ?? []);
  return new Set([...needs(later)].filter((id) => !first.has(id)));
}
