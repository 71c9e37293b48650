import { cpSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build as bundle } from 'esbuild';
import { build, webFolder } from '../build';
import { bundleHost } from '../bundle-host';

const here = fileURLToPath(new URL('.', import.meta.url));

/** Lays out what all editions have in common. Signing files that lie in the folder stay. */
export async function prepareHostFolder(folder: string): Promise<void> {
  await build();
  mkdirSync(folder, { recursive: true });
  await Promise.all([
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
