import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/**
 * A result and the limit that it is compared with. Both come from the same run, so the comparison works on any machine.
 */
export interface Figure {
  name: string;
  ours: number;
  limit: number;
  /** How many times the limit `ours` may be. */
  atMost: number;
  /** Milliseconds when missing. */
  unit?: 'bytes';
}

/** The default export of each `bench/NAME.bench.ts`. */
export type Bench = () => Promise<readonly Figure[]>;

const wanted = process.argv.slice(2);
const names = readdirSync(import.meta.dirname)
  .filter((file) => file.endsWith('.bench.ts'))
  .map((file) => file.slice(0, -'.bench.ts'.length));
const missing = wanted.filter((name) => !names.includes(name));
if (missing.length) throw new Error(`There is no bench ${missing.join(', ')}. Known: ${names.join(', ')}`);

const short = (value: number): string => String(Number(value.toPrecision(3)));
const withUnit = (value: number, unit: Figure['unit']): string =>
  unit ? `${short(value / 2 ** 20)} MiB` : `${short(value)} ms`;

for (const name of wanted.length ? wanted : names) {
  console.log(`\n${name}`);
  const { default: bench } = (await import(join(import.meta.dirname, `${name}.bench.ts`))) as { default: Bench };
  for (const { name: line, ours, limit, atMost, unit } of await bench()) {
    const isOver = ours / limit > atMost;
    if (isOver) process.exitCode = 1;
    console.log(
      `${line}: ${withUnit(ours, unit)} / ${withUnit(limit, unit)} = ${short(ours / limit)}${isOver ? `, over ${atMost}` : ''}`,
    );
  }
}
