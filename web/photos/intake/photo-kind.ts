/** The kinds of photos that the shop takes. */
export type PhotoKind = 'jpeg' | 'heic' | 'png';

/** Start of a HEIC file with its brand. Nearly all phones write the first brand, other makers the others. */
const heicBrands = /^.{4}ftyp(hei|hev|mif1|msf1)/s;

/**
 * Detects the kind of a file by its first bytes. Its name and type are unreliable, because messengers, clouds and
 * computers rename photos.
 */
export function photoKindOf(head: ArrayBuffer): PhotoKind | undefined {
  const start = new TextDecoder('latin1').decode(head.slice(0, 64));
  if (start.startsWith('\u00ff\u00d8\u00ff')) return 'jpeg';
  if (start.startsWith('PNG\r\n', 1)) return 'png';
  // AVIF pictures use the same container as HEIC.
  return heicBrands.test(start) && !start.includes('avif') ? 'heic' : undefined;
}

/**
 * Valid pictures that aren't accepted everywhere: their format, how the file starts, and the extensions that show the
 * format.
 */
const others: readonly (readonly [kind: string, start: RegExp, ending: RegExp])[] = [
  ['AVIF', /^.{4}ftyp.*avif/s, /\.avif$/i],
  ['BMP', /^BM/, /\.bmp$/i],
  ['GIF', /^GIF8/, /\.gif$/i],
  ['PNG', /^.PNG\r\n/, /\.png$/i],
  ['PSD', /^8BPS/, /\.psd$/i],
  ['TIFF', /^(II\*\0|MM\0\*)/, /\.(tiff?|dng|nef|nrw|cr2|arw|pef|sr2|srw|3fr|iiq|erf|kdc|dcr|mrw|mos)$/i],
  ['WebP', /^RIFF.{4}WEBP/s, /\.webp$/i],
];

/**
 * Returns the name of a valid picture that isn't accepted everywhere, with the format added if the extension doesn't
 * show it. Returns undefined for all other files.
 */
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

/** Gives a file the name and type of its actual format, because the shop relies on them. */
export function withActualType(file: File, kind: PhotoKind): File {
  const type = `image/${kind}`;
  const isNamed = endings[kind].test(file.name);
  if (isNamed && file.type === type) return file;
  const name = isNamed ? file.name : `${file.name.replace(anyEnding, '')}.${kind === 'jpeg' ? 'jpg' : kind}`;
  return new File([file], name, { type, lastModified: file.lastModified });
}

/** Known extensions of pictures. Anything else is part of the name, such as the year in "Ferien 3.7.2025". */
const anyEnding = /\.(avif|bmp|gif|hei[cf]|hif|jfif|jpe?g|jpe|jpg_large|mpo|png|tiff?|webp)$/i;
