import { build as bundle } from 'esbuild';
import { cpSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, mapsFolder, webFolder } from '../build';
import { bundleHost } from '../bundle-host';
import { noticesOf } from './notices';

const here = fileURLToPath(new URL('.', import.meta.url));

/**
 * Lays out what all editions have in common. Signing files that lie in the folder stay, and so do the maps of each version,
 * which lead from its crash reports to the sources.
 */
export async function prepareHostFolder(folder: string, version: string): Promise<void> {
  await build();
  mkdirSync(folder, { recursive: true });
  const [hostPackages] = await Promise.all([
    bundleHost(join(folder, 'host')),
    bundle({
      entryPoints: [join(here, 'notarize.ts')],
      outfile: join(folder, 'notarize.cjs'),
      bundle: true,
      platform: 'node',
      logLevel: 'error',
    }),
  ]);
  copyAnew(webFolder, join(folder, 'webapp'));
  const notices = join(folder, 'webapp/3rdpartylicenses.txt');
  // The page's build names the packages of its scripts and styles, some of them without a text.
  const pagePackages = [...readFileSync(notices, 'utf8').matchAll(/^Package: (.+)$/gm)].map(([, name]) => name!);
  writeFileSync(notices, noticesOf(['@tabler/icons', ...pagePackages, ...hostPackages]));
  copyAnew(mapsFolder, join(folder, 'maps', version));
  copyAnew(join(here, 'icons'), join(folder, 'icons'));
}

/** Whatever the place held before is gone; a copy that fails leaves it as it was. */
function copyAnew(from: string, to: string): void {
  rmSync(`${to}.new`, { recursive: true, force: true });
  cpSync(from, `${to}.new`, { recursive: true });
  rmSync(to, { recursive: true, force: true });
  renameSync(`${to}.new`, to);
  console.log(`📂 Copied build from ${from} → ${to}`);
}
