import { readFileSync } from 'node:fs';

const known = new Map<string, unknown>();

/** Reads a data file of the editors when it is first needed. The result is shared, so callers must not change it. */
export function designData<Content>(name: string): Content {
  if (!known.has(name))
    known.set(name, JSON.parse(readFileSync(new URL(`data/${name}.json`, import.meta.url), 'utf8')));
  return known.get(name) as Content;
}
