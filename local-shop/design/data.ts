import { readFileSync } from 'node:fs';

const known = new Map<string, unknown>();

/** A list of the editors' offers, read when it is first asked for. Nobody changes what it returns. */
export function designData<Content>(name: string): Content {
  if (!known.has(name))
    known.set(name, JSON.parse(readFileSync(new URL(`data/${name}.json`, import.meta.url), 'utf8')));
  return known.get(name) as Content;
}
