import { signal } from '@angular/core';
import type { Font } from 'opentype.js';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';

/** Tells which characters a face can draw, so that none is typed that would be printed as an empty box. */

/** A face may be spread over several files. Nothing in them: they couldn't be had or read. */
type Glyphs = readonly Font[];

type Reader = typeof import('opentype.js');

/** A face that couldn't be read is asked for again after this time. */
const RETRY_MS = 30_000;

const fonts = signal<ReadonlyMap<string, Glyphs>>(new Map());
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
    load = readFont(face).catch((error: unknown) => {
      console.warn(`The characters of ${face} could not be read.`, error);
      setTimeout(() => loading.delete(face), RETRY_MS);
      return [];
    });
    loading.set(face, load);
  }
  return load;
}

async function readFont(face: string): Promise<Glyphs> {
  const known = (addresses ??= readAddresses());
  known.catch(() => (addresses = undefined));
  const [reader, files] = await Promise.all([import('opentype.js') as Promise<Reader & { default?: Reader }>, known]);
  // Bundled, the package has its names in one object.
  const { parse } = reader.default ?? reader;
  const read = async (file: string) => parse(await (await fetchFile(file)).arrayBuffer());
  const glyphs = await Promise.all((files.get(face) ?? []).map(read));
  fonts.update((known) => new Map(known).set(face, glyphs));
  return glyphs;
}

/** Whether a face has a character. Letters with marks can be put together from both. */
const canDraw = (glyphs: Glyphs, character: string): boolean =>
  Array.from(character.normalize('NFD')).every((part) => glyphs.some((font) => font.charToGlyphIndex(part) > 0)) ||
  glyphs.some((font) => font.charToGlyphIndex(character) > 0);

/** The characters that a face lacks. None while it isn't known: nothing is lost for want of a file. */
function missingCharacters(text: string, face: string): readonly string[] {
  const glyphs = fonts().get(face);
  if (!glyphs?.length) return [];
  return [...new Set(text)].filter((character) => character > '\x7f' && !canDraw(glyphs, character));
}

/** Letters and signs of Western Europe are in every face: only for others is it worth reading. */
const RARE = /[^\0-\xff\u2013-\u2026\u20ac]/;

/** Whether a text would be printed with gaps. It is known, and this signal's readers are told, once its face was read. */
export function lacksCharacters(text: Text): boolean {
  if (!RARE.test(text.text)) return false;
  const face = fontFace(text);
  void loadFont(face);
  return missingCharacters(text.text, face).length > 0;
}

export function stripInvalidChars(text: string, face: string): string {
  const missing = new Set(missingCharacters(text, face));
  return missing.size
    ? Array.from(text)
        .filter((character) => !missing.has(character))
        .join('')
    : text;
}
