/** Extensions of the raw files that cameras save in addition to a JPEG or instead of it. */
const rawEndings = '3fr arw cr2 cr3 dng erf iiq kdc mrw nef nrw orf pef raf rw2 rwl sr2 srf srw x3f'.split(' ');
const raw = new RegExp(`\\.(${rawEndings.join('|')})$`, 'i');

/**
 * Whether a file is a camera's raw file. Checks the name, because systems report many different types for raw files, or
 * none.
 */
export const isRaw = ({ name }: Pick<File, 'name'>): boolean => raw.test(name);

/** Name of the photo made from a file: raw files become JPEGs. */
export const photoName = ({ name }: Pick<File, 'name'>): string => (raw.test(name) ? name.replace(raw, '.jpg') : name);

/** Leaves out raw files that also exist as JPEG, because many cameras save each photo twice. */
export function withoutTwins<Each extends Pick<File, 'name'>>(files: readonly Each[]): readonly Each[] {
  const jpegs = new Set(
    files.flatMap((file) => (isRaw(file) ? [] : file.name.toLowerCase().replace(/\.jpeg$/, '.jpg'))),
  );
  return files.filter((file) => !isRaw(file) || !jpegs.has(photoName(file).toLowerCase()));
}

/** Files that phones, cameras and clouds save next to photos. Nobody misses them. */
const beside = /\.(aae|ctg|dat|db|ini|json|lrv|thm|xmp)$/i;
const film = /\.(mov|mp4)$/i;

/** Leaves out files that are saved next to photos, including the short videos that phones record with them. */
export function withoutSidecars<Each extends Pick<File, 'name'>>(files: readonly Each[]): readonly Each[] {
  const bare = (name: string) => name.replace(/\.[^.]*$/, '').toLowerCase();
  const photos = new Set(files.flatMap(({ name }) => (film.test(name) || beside.test(name) ? [] : bare(name))));
  const others = files.filter(({ name }) => !beside.test(name) && !(film.test(name) && photos.has(bare(name))));
  // If nothing else was chosen, the customer is told that these files aren't photos.
  return others.length ? others : files;
}

/** Whether a file has the extension of a photo. */
export const isCalledPhoto = ({ name }: Pick<File, 'name'>): boolean =>
  isRaw({ name }) || /\.(hei[cf]|hif|jfif|jpe?g|jpe|mpo|png)$/i.test(name);

/**
 * Extensions for file inputs. `photoEndings` are accepted everywhere; `pictureEndings` also include everything that can
 * be converted to a photo.
 */
export const photoEndings = '.jpg,.jpeg,.jpe,.jfif,.mpo,.heic,.heif,.hif';
export const pictureEndings = [photoEndings, '.png', ...rawEndings.map((ending) => `.${ending}`)].join(',');

/** Name under which the shop stores a file that is uploaded with this code. */
export function storedName(code: string, fileName: string): string {
  const extension = /\.([a-z\d]{1,8})$/i.exec(fileName)?.[1] ?? 'jpg';
  return `PHOTO_${code}.${/^hei[cf]$/i.test(extension) ? 'jpeg' : extension}`;
}
