import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';

/** Returns the private memory of all processes that this run has started, in bytes. */
export function processMemory(): number {
  const rows = execFileSync('ps', ['-eo', 'pid=,ppid=']).toString().trim().split('\n');
  const parents = rows.map((row) => row.trim().split(/\s+/).map(Number) as [number, number]);
  const family = new Set([process.pid]);
  for (let size = 0; size !== family.size;) {
    size = family.size;
    for (const [pid, parent] of parents) if (family.has(parent)) family.add(pid);
  }
  family.delete(process.pid);
  let kilobytes = 0;
  for (const pid of family) {
    try {
      if (!readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes('--type=renderer')) continue;
      const own = readFileSync(`/proc/${pid}/smaps_rollup`, 'utf8').matchAll(/^Private_\w+:\s+(\d+)/gm);
      for (const [, size] of own) kilobytes += Number(size);
    } catch {
      // The process has ended in the meantime.
    }
  }
  return kilobytes * 1024;
}
