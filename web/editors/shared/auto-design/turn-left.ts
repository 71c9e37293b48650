import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '../project-session';
import type { WizardState } from './wizard-state';

/** Turns a photo to the left, in the customer's library as well. It lies as before when the shop refuses. */
export async function turnLeft(
  { photos, shop, toasts }: ProjectSession,
  state: WizardState,
  { Image }: PhotoRecord,
): Promise<void> {
  const { ID, albumCode, rotation } = photos.photo(Image)!;
  const show = (angle: number) => {
    photos.update(Image, { rotation: angle as PhotoRecord['rotation'] });
    state.refresh(photos.photo(Image)!);
  };
  const angle = (rotation + 270) % 360;
  show(angle);
  // One that is still on its way is only turned here.
  if (!ID) return;
  const selectedPhotos = [{ ID, Album: albumCode, angle: angle as PhotoRecord['rotation'] }];
  const reply = await shop.rotateBulkImages({ rotationAngle: -90, selectedPhotos });
  if (reply.success) return;
  show(rotation);
  toasts.error(reply.message || 'web.network_status_message');
}
