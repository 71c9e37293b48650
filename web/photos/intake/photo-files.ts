const heic = /\.hei[cf]$/i;

export const isHeic = ({ name, type }: Pick<File, 'name' | 'type'>): boolean =>
  /^image\/hei[cf]$/i.test(type) || (!type && heic.test(name));

/** Whether a chosen file is a photo that the shop takes. Some systems know no type for photos of phones. */
export const isPhotoFile = (file: Pick<File, 'name' | 'type'>): boolean =>
  /^image\/jpe?g$/i.test(file.type) || isHeic(file);

/** Name under which the shop will store a file that it is sent under this code. */
export function storedName(code: string, fileName: string): string {
  const extension = /\.([a-z\d]{1,8})$/i.exec(fileName)?.[1] ?? 'jpg';
  return `PHOTO_${code}.${heic.test(fileName) ? 'jpeg' : extension}`;
}
