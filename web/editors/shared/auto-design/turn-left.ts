import { problemOf } from '#web/api/reply';
import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '../project-session';

/** Rotates photos to the left, also in the customer's library. Reverts the rotation if the shop refuses it. */
export async function turnLeft(
  { photos, shop, toasts }: ProjectSession,
  turned: readonly PhotoRecord[],
  /** Called with each photo after its rotation has changed. */
  refresh: (photo: PhotoRecord) => void = () => {},
): Promise<void> {
  const before = turned.map(({ Image }) => photos.photo(Image)!);
  const show = ({ Image }: PhotoRecord, rotation: PhotoRecord['rotation']) => {
    photos.update(Image, { rotation });
    refresh(photos.photo(Image)!);
  };
  const after = ({ rotation }: PhotoRecord) => ((rotation + 270) % 360) as PhotoRecord['rotation'];
  for (const photo of before) show(photo, after(photo));
  // Photos that are still being uploaded are only rotated locally.
  const stored = before.filter(({ ID }) => ID);
  if (!stored.length) return;
  const selectedPhotos = stored.map((photo) => ({ ID: photo.ID!, Album: photo.albumCode, angle: after(photo) }));
  const reply = await shop.rotateBulkImages({ rotationAngle: -90, selectedPhotos });
  if (reply.success) return;
  for (const photo of stored) show(photo, photo.rotation);
  toasts.error(problemOf(reply));
}
