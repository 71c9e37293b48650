import { signal } from '@angular/core';
import type { Font } from 'opentype.js';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { Text } from '#web/document/project';
import { fontFace, type FontStyle } from '#web/document/texts/fonts';

/** Tells which characters a font can draw, so that none is typed that would be printed as an empty box. */

/** The files of a font. Empty if they couldn't be loaded or read. */
type Glyphs = readonly Font[];

type Reader = typeof import('opentype.js');

/** A font that couldn't be read is requested again after this time. */
const RETRY_MS = 30_000;

const fonts = signal<ReadonlyMap<string, Glyphs>>(new Map());
const loading = new Map<string, Promise<Glyphs>>();

/** The files of each font, as listed in the shop's style sheet. */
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

/** Reads a font once, even if it is requested several times. */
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
  // In the bundled program, the package has its exports in one object.
  const { parse } = reader.default ?? reader;
  const read = async (file: string) => parse(await (await fetchFile(file)).arrayBuffer());
  const glyphs = await Promise.all((files.get(face) ?? []).map(read));
  fonts.update((known) => new Map(known).set(face, glyphs));
  return glyphs;
}

/** Whether a font has a character. Letters with accents can be put together from the letter and the accent. */
const canDraw = (glyphs: Glyphs, character: string): boolean =>
  Array.from(character.normalize('NFD')).every((part) => glyphs.some((font) => font.charToGlyphIndex(part) > 0)) ||
  glyphs.some((font) => font.charToGlyphIndex(character) > 0);

/** The characters that a font lacks. Empty while the font is unknown, so that a missing file costs no text. */
function missingCharacters(text: string, face: string): readonly string[] {
  const glyphs = fonts().get(face);
  if (!glyphs?.length) return [];
  return [...new Set(text)].filter((character) => character > '\x7f' && !canDraw(glyphs, character));
}

/** Every font has the letters of Western Europe, so it has to be read only for other letters and for signs. */
const RARE = /[^\0-\x7f\xc0-\xff]/;

/** Whether a text would be printed with gaps. False until its font was read, and signals are updated then. */
export function lacksCharacters(text: Pick<Text, 'text'> & FontStyle): boolean {
  if (!RARE.test(text.text)) return false;
  const face = fontFace(text);
  void loadFont(face);
  return missingCharacters(text.text, face).length > 0;
}

/** What replaces hyphens and blanks that don't break the line, and narrow blanks. Many fonts lack them. */
const plain: Readonly<Record<string, string>> = {
  '\u2010': '-',
  '\u2011': '-',
  '\u00A0': ' ',
  '\u2007': ' ',
  '\u2009': ' ',
  '\u202F': ' ',
};

export function stripInvalidChars(text: string, face: string): string {
  const missing = new Set(missingCharacters(text, face));
  return missing.size
    ? Array.from(text, (character) => (missing.has(character) ? (plain[character] ?? '') : character)).join('')
    : text;
}
