/** The kinds of photos that the shop takes. */
export type PhotoKind = 'jpeg' | 'heic' | 'png';

/** Some of many makers: the first is that of nearly all phones. */
const heicBrands = /^.{4}ftyp(hei|hev|mif1|msf1)/s;

/**
 * What a file is, by its first bytes. Its name and type say nothing: photos wander through messengers, clouds and
 * computers that rename them.
 */
export function photoKindOf(head: ArrayBuffer): PhotoKind | undefined {
  const start = new TextDecoder('latin1').decode(head.slice(0, 64));
  if (start.startsWith('\u00ff\u00d8\u00ff')) return 'jpeg';
  if (start.startsWith('PNG\r\n', 1)) return 'png';
  // What is written in the same frame as a HEIC may hold another kind of picture.
  return heicBrands.test(start) && !start.includes('avif') ? 'heic' : undefined;
}

/** Sound pictures that aren't taken everywhere, by how they begin, with the endings that tell of them. */
const others: readonly (readonly [kind: string, start: RegExp, ending: RegExp])[] = [
  ['AVIF', /^.{4}ftyp.*avif/s, /\.avif$/i],
  ['BMP', /^BM/, /\.bmp$/i],
  ['GIF', /^GIF8/, /\.gif$/i],
  ['PNG', /^.PNG\r\n/, /\.png$/i],
  ['PSD', /^8BPS/, /\.psd$/i],
  ['TIFF', /^(II\*\0|MM\0\*)/, /\.(tiff?|dng|nef|nrw|cr2|arw|pef|sr2|srw|3fr|iiq|erf|kdc|dcr|mrw|mos)$/i],
  ['WebP', /^RIFF.{4}WEBP/s, /\.webp$/i],
];

/** The name of a sound picture that isn't taken everywhere, ending as its kind does; nothing of other files. */
export function otherPicture(name: string, head: ArrayBuffer): string | undefined {
  const start = new TextDecoder('latin1').decode(head.slice(0, 64));
  const found = others.find(([, begins]) => begins.test(start));
  return found && (found[2].test(name) ? name : `${name} (${found[0]})`);
}

const endings: Readonly<Record<PhotoKind, RegExp>> = {
  jpeg: /\.jpe?g$/i,
  heic: /\.hei[cf]$/i,
  png: /\.png$/i,
};

/** The file under a name and type that tell what it is, as the shop goes by them. */
export function fitting(file: File, kind: PhotoKind): File {
  const type = `image/${kind}`;
  const isNamed = endings[kind].test(file.name);
  if (isNamed && file.type === type) return file;
  const name = isNamed ? file.name : `${file.name.replace(anyEnding, '')}.${kind === 'jpeg' ? 'jpg' : kind}`;
  return new File([file], name, { type, lastModified: file.lastModified });
}

/** The ending of a picture, so that "Ferien 3.7.2025" keeps its year. */
const anyEnding = /\.(avif|bmp|gif|hei[cf]|hif|jfif|jpe?g|jpe|jpg_large|mpo|png|tiff?|webp)$/i;
