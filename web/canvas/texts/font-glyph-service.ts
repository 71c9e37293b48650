import type { Font } from 'opentype.js';
import { EnvironmentConfig } from '#web/core/edition/environment';

/** Tells which characters a face can draw, so that none is typed that would be printed as an empty box. */

/** A face may be spread over several files. Nothing in them: they couldn't be had or read. */
type Glyphs = readonly Font[];

const fonts = new Map<string, Glyphs>();
const loading = new Map<string, Promise<Glyphs>>();

/** Files of each face, as the shop's style sheet names them. */
let addresses: Promise<ReadonlyMap<string, readonly string[]>> | undefined;

async function readAddresses(): Promise<ReadonlyMap<string, readonly string[]>> {
  const sheet = `${EnvironmentConfig.RESOURCE_URL_AMAZON}fonts/faces.css`;
  const css = await (await fetchFile(sheet)).text();
  const files = new Map<string, string[]>();
  for (const rule of css.split('@font-face')) {
    const face = /font-family:\s*['"]?([^'";\n]+)/.exec(rule)?.[1]?.trim();
    const [, file] = /url\(\s*['"]?([^'")]+\.(?:ttf|woff))['"]?\s*\)/i.exec(rule) ?? [];
    if (face && file) files.set(face, [...(files.get(face) ?? []), new URL(file, sheet).href]);
  }
  return files;
}

async function fetchFile(address: string): Promise<Response> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`${address}: ${reply.status}`);
  return reply;
}

/** Reads a face; asked for several times, it is read once. */
export function loadFont(face: string): Promise<Glyphs> {
  let load = loading.get(face);
  if (!load) {
    load = readFont(face).catch(() => {
      // Asked again when it is next needed.
      loading.delete(face);
      return [];
    });
    loading.set(face, load);
  }
  return load;
}

async function readFont(face: string): Promise<Glyphs> {
  const known = (addresses ??= readAddresses());
  known.catch(() => (addresses = undefined));
  const [{ parse }, files] = await Promise.all([import('opentype.js'), known]);
  const read = async (file: string) => parse(await (await fetchFile(file)).arrayBuffer());
  const glyphs = await Promise.all((files.get(face) ?? []).map(read));
  fonts.set(face, glyphs);
  return glyphs;
}

/** Letters with their marks can be put together from both. */
const canDraw = (glyphs: Glyphs, character: string): boolean =>
  Array.from(character.normalize('NFD')).every((part) => glyphs.some((font) => font.charToGlyphIndex(part) > 0)) ||
  glyphs.some((font) => font.charToGlyphIndex(character) > 0);

/** The characters that a face lacks. None while it isn't known: nothing is lost for want of a file. */
export function missingCharacters(text: string, face: string): readonly string[] {
  const glyphs = fonts.get(face);
  if (!glyphs?.length) return [];
  return [...new Set(text)].filter((character) => character > '\x7f' && !canDraw(glyphs, character));
}

export function stripInvalidChars(text: string, face: string): string {
  const missing = new Set(missingCharacters(text, face));
  return missing.size
    ? Array.from(text)
        .filter((character) => !missing.has(character))
        .join('')
    : text;
}
