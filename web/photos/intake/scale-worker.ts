import type { ScaleAnswer, ScaleRequest } from './scale-photo';

/** Makes photos smaller beside the page, which stays responsive meanwhile. */
addEventListener('message', ({ data }: MessageEvent<ScaleRequest>) => {
  const answer = (picture?: Blob) =>
    (self as unknown as Worker).postMessage({ id: data.id, picture } satisfies ScaleAnswer);
  scale(data).then(answer, () => answer());
});

/** The photo upright in its new size; nothing when it came out black, as it does where memory runs short. */
async function scale({ file, width, height }: ScaleRequest): Promise<Blob | undefined> {
  const photo = await createImageBitmap(file);
  const surface = new OffscreenCanvas(width, height);
  const smaller = await createImageBitmap(photo, { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' });
  surface.getContext('2d')!.drawImage(smaller, 0, 0);
  photo.close();
  smaller.close();
  return isBlack(surface)
    ? undefined
    : surface.convertToBlob({ type: file.type === 'image/png' ? file.type : 'image/jpeg', quality: 0.92 });
}

function isBlack(picture: OffscreenCanvas): boolean {
  const context = new OffscreenCanvas(20, 20).getContext('2d', { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0, 20, 20);
  const { data } = context.getImageData(0, 0, 20, 20);
  return data.every((value, index) => index % 4 === 3 || value === 0);
}
