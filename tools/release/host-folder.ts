import { build as bundle } from 'esbuild';
import { cpSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, mapsFolder, webFolder } from '../build';
import { bundleHost } from '../bundle-host';
import { noticesOf } from './notices';

const here = fileURLToPath(new URL('.', import.meta.url));

/**
 * Prepares the files that all editions share. Keeps signing files that are already in the folder, and the source maps
 * of all versions for their crash reports.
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
  // The build lists the packages of the page, but some without the text of their license.
  const pagePackages = [...readFileSync(notices, 'utf8').matchAll(/^Package: (.+)$/gm)].map(([, name]) => name!);
  writeFileSync(notices, noticesOf(['@tabler/icons', ...pagePackages, ...hostPackages]));
  copyAnew(mapsFolder, join(folder, 'maps', version));
  copyAnew(join(here, 'icons'), join(folder, 'icons'));
}

/** Replaces a folder with a copy of another. If copying fails, the old folder stays. */
function copyAnew(from: string, to: string): void {
  rmSync(`${to}.new`, { recursive: true, force: true });
  cpSync(from, `${to}.new`, { recursive: true });
  rmSync(to, { recursive: true, force: true });
  renameSync(`${to}.new`, to);
  console.log(`📂 Copied build from ${from} → ${to}`);
}
