import type { PhotoRecord } from '#web/document/photo-record';

/**
 * Returns the photos that the customer has uploaded. Photos of others, in shared albums, can only be viewed and
 * printed.
 */
export const ownAmong = (
  photos: readonly PhotoRecord[],
  { userId }: { readonly userId?: string },
): readonly PhotoRecord[] => photos.filter(({ uploader }) => !uploader || !userId || uploader === userId);
