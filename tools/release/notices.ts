/*
 * Puts the license texts of npm packages into one document, read from the node_modules folder two
 * levels up. Names are first made unique and sorted, then each becomes a section, with a line of
 * 80 dashes between sections. One package without a usable text makes the whole call throw.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const packages = fileURLToPath(new URL('../../node_modules', import.meta.url));

/** Returns the license and notices of each package. */
export const noticesOf = (names: readonly string[]): string =>
  `${[...new Set(names)]
    .sort()
    .map(noticeOf)
    .join(`\n${'-'.repeat(80)}\n`)}\n`;

/**
 * Looks only at the top level of node_modules, so a package that exists just inside another
 * package's folder makes the read fail.
 */
function noticeOf(name: string): string {
  const place = join(packages, name);
  const { license, author } = JSON.parse(readFileSync(join(place, 'package.json'), 'utf8')) as Description;
  // The name must end at a word boundary: LICENSE, license.md and NOTICE.txt count, but
  // licenses.txt does not. A package with several such files gets all of their texts.
  const texts = readdirSync(place)
    .filter((file) => /^(licen[cs]e|notice)\b/i.test(file))
    .map((file) => readFileSync(join(place, file), 'utf8').trim());
  // The author can be a string, an object or absent; when absent, the default holder of mitLicense
  // applies.
  if (!texts.length && license === 'MIT') texts.push(mitLicense(typeof author === 'string' ? author : author?.name));
  if (!texts.length) throw new Error(`The package ${name} comes without the text of its licence, ${license}.`);
  return `Package: ${name}\nLicense: "${license}"\n\n${texts.join('\n\n')}\n`;
}

interface Description {
  license: string;
  author?: string | { name: string };
}

/** Some packages only name the MIT license, but it requires its text in every copy. */
const mitLicense = (holder = 'its authors'): string => `MIT License

Copyright (c) ${holder}

Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated documentation
files (the "Software"), to deal in the Software without restriction, including without limitation the rights to use, copy,
modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit persons to whom the
Software is furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or substantial portions of the
Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE
WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR
COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE,
ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.`;
