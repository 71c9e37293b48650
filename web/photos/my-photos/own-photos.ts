import type { PhotoRecord } from '#web/document/photo-record';

/** Photos that the customer uploaded: those of others, in shared albums, can only be looked at and printed. */
export const ownAmong = (
  photos: readonly PhotoRecord[],
  { userId }: { readonly userId?: string },
): readonly PhotoRecord[] => photos.filter(({ uploader }) => !uploader || !userId || uploader === userId);
