/*
 * Reads the version numbers from a package description and, after a confirmation, raises the build
 * number in the same file. Both functions read the file anew, so `currentBuild` returns the raised
 * number only if it is called after `prebuild` has finished.
 */
import { readFileSync, writeFileSync } from 'node:fs';

interface Description {
  version: string;
  build: { buildVersion: string; mac: { bundleVersion: string } };
}

const read = (file: string): Description => JSON.parse(readFileSync(file, 'utf8'));

/** Returns the version and build number from `package.json`. */
export function currentBuild(file: string): { version: string; buildVersion: string } {
  const { version, build } = read(file);
  return { version, buildVersion: build.buildVersion };
}

/** Increases the build number, which distinguishes installers of the same version. */
export async function prebuild(file: string, confirm: (question: string) => Promise<boolean>): Promise<void> {
  const description = read(file);
  const { build } = description;
  console.log(`\nCurrent Build Version: ${build.buildVersion}`);
  console.log(`Current Bundle Version: ${build.mac.bundleVersion}\n`);
  if (!(await confirm('Do you want to increase build and bundle version?'))) {
    return console.log(`ℹ️ Keeping existing versions (${build.buildVersion})`);
  }
  const next = String(Number(build.buildVersion) + 1);
  // Both numbers get the same value, even if they differed before: a build version of "41" makes
  // both "42". The rest of the description is written back as it was read.
  build.buildVersion = build.mac.bundleVersion = next;
  writeFileSync(file, `${JSON.stringify(description, null, 2)}\n`);
  console.log(`✅ Versions increased to ${next}`);
  console.log('💾 package.json updated successfully.');
}
