/** What cameras write beside their JPEG, or in place of it. */
const rawEndings = '3fr arw cr2 cr3 dng erf iiq kdc mrw nef nrw orf pef raf rw2 rwl sr2 srf srw x3f'.split(' ');
const raw = new RegExp(`\\.(${rawEndings.join('|')})$`, 'i');

/** Whether a file is a camera's raw one. Systems call such files by many names, or by none. */
export const isRaw = ({ name }: Pick<File, 'name'>): boolean => raw.test(name);

/** Under this name a raw file is taken. */
export const photoName = ({ name }: Pick<File, 'name'>): string => (raw.test(name) ? name.replace(raw, '.jpg') : name);

/** Files without the raw ones whose JPEG is there: many cameras write each photo twice. */
export function withoutTwins<Each extends Pick<File, 'name'>>(files: readonly Each[]): readonly Each[] {
  const jpegs = new Set(
    files.flatMap((file) => (isRaw(file) ? [] : file.name.toLowerCase().replace(/\.jpeg$/, '.jpg'))),
  );
  return files.filter((file) => !isRaw(file) || !jpegs.has(photoName(file).toLowerCase()));
}

/** What phones, cameras and clouds write beside photos: nobody misses it. */
const beside = /\.(aae|ctg|dat|db|ini|json|lrv|thm|xmp)$/i;
const film = /\.(mov|mp4)$/i;

/** Files without those beside photos, also without the short films that phones take with them. */
export function withoutSides<Each extends Pick<File, 'name'>>(files: readonly Each[]): readonly Each[] {
  const bare = (name: string) => name.replace(/\.[^.]*$/, '').toLowerCase();
  const photos = new Set(files.flatMap(({ name }) => (film.test(name) || beside.test(name) ? [] : bare(name))));
  const others = files.filter(({ name }) => !beside.test(name) && !(film.test(name) && photos.has(bare(name))));
  // Whoever chose nothing else hears that it is no photo.
  return others.length ? others : files;
}

/** Whether a file is meant to be a photo, by its name. */
export const isCalledPhoto = ({ name }: Pick<File, 'name'>): boolean =>
  isRaw({ name }) || /\.(hei[cf]|hif|jfif|jpe?g|jpe|mpo|png)$/i.test(name);

/** For a chooser of files: the photos that are taken everywhere, and all pictures that photos can be made of. */
export const photoEndings = '.jpg,.jpeg,.jpe,.jfif,.mpo,.heic,.heif,.hif';
export const pictureEndings = [photoEndings, '.png', ...rawEndings.map((ending) => `.${ending}`)].join(',');

/** Name under which the shop will store a file that it is sent under this code. */
export function storedName(code: string, fileName: string): string {
  const extension = /\.([a-z\d]{1,8})$/i.exec(fileName)?.[1] ?? 'jpg';
  return `PHOTO_${code}.${/^hei[cf]$/i.test(extension) ? 'jpeg' : extension}`;
}
