/** No page shows more of a photo before the shop has it. */
const LONGEST_SIDE = 1600;

let last: Promise<unknown> = Promise.resolve();

/**
 * A picture of a phone's photo that browsers can show; nothing when it couldn't be made. One after the other, because
 * each takes seconds and much memory, and only while it is still wanted.
 */
export function heicPicture(file: Blob, isWanted: () => boolean): Promise<Blob | undefined> {
  const made = last.then(async () => {
    if (!isWanted()) return undefined;
    const { heicTo } = await import('heic-to/csp');
    const photo = await heicTo({ blob: file, type: 'bitmap' });
    const scale = Math.min(1, LONGEST_SIDE / Math.max(photo.width, photo.height));
    const surface = new OffscreenCanvas(Math.round(photo.width * scale), Math.round(photo.height * scale));
    surface.getContext('2d')!.drawImage(photo, 0, 0, surface.width, surface.height);
    photo.close();
    return surface.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
  });
  const settled = made.catch(() => undefined);
  last = settled;
  return settled;
}
