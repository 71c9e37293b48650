import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { notifyBackend } from './announce';
import { writeTogether } from './host-files';
import { commandLine, type Packaging, type Plan } from './plan';
import type { Platform } from './targets';

/** Packages the folder and uploads the installer if the arguments say so. */
export type PackagingTool = (packaging: Packaging) => Promise<void>;

const systems: Record<Platform, NodeJS.Platform> = { mac: 'darwin', win: 'win32' };

/** Why these packages can't be made on this machine. */
export function obstacles(plans: readonly Plan[], folder: string, system = process.platform): string[] {
  const found = plans.flatMap(({ target: { platform }, packaging }) => {
    if (!packaging) return [];
    const files = packaging.signingFiles.filter((file) => !existsSync(join(folder, file)));
    return [
      ...(systems[platform] === system ? [] : [`Packages for ${platform} are made on ${systems[platform]} only.`]),
      ...files.map((file) => `${join(folder, file)} is missing.`),
    ];
  });
  return [...new Set(found)];
}

/**
 * Carries out the plans one after another, and stops at the first package that fails. Returns the editions whose shop
 * didn't accept the announcement, although their installers are uploaded.
 */
export async function carryOut(plans: readonly Plan[], folder: string, runTool: PackagingTool): Promise<string[]> {
  const unannounced: string[] = [];
  for (const { target, config, files, packaging, announcement } of plans) {
    const { oemCode } = config;
    try {
      writeTogether(folder, files);
      if (packaging) {
        console.log(`\nRunning for ${oemCode}: ${commandLine(packaging)}\n`);
        await runTool(packaging);
      }
    } catch (error) {
      throw new Error(`Packaging failed for ${oemCode.toLowerCase()}, ${target.environment}:`, { cause: error });
    }
    if (announcement && !(await notifyBackend(config, announcement))) unannounced.push(oemCode);
  }
  return unannounced;
}
