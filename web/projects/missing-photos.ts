import type { DataService } from '#web/api/data-service';
import type { LibraryPhoto } from '#web/api/records/photos';
import type { Refusal } from '#web/api/reply';
import type { Ask } from '#web/core/ask';
import type { TextValues } from '#web/core/language/fill';
import { photoOn, photoUses } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { isLost } from '#web/document/photo-record';
import type { PrintAlbum } from '#web/document/prints/formats';
import type { Project } from '#web/document/project';
import { fromLibrary } from '#web/photos/photo-records';
import { PhotoStore } from '#web/photos/photo-store';
import type { UploadService } from '#web/photos/upload/upload-service';
import { withOtherPhotos } from './photos-of-project';

/** A photo on the pages that won't be printed, because the shop doesn't have it. */
export interface MissingPhoto {
  readonly image: string;
  /** The customer's name for the photo. */
  readonly name: string;
}

export function missingPhotos(
  { pages }: Pick<Project, 'pages'>,
  known: Pick<ProjectContext, 'photo'>,
): readonly MissingPhoto[] {
  const missing = pages.flatMap(({ objects }) =>
    objects.flatMap((object): MissingPhoto | [] => {
      const image = photoOn(object);
      const photo = known.photo(image);
      if (!image || !isLost(photo)) return [];
      const name = 'OriginalImageName' in object ? object.OriginalImageName : undefined;
      return { image, name: name ?? photo?.imageName ?? image };
    }),
  );
  return [...new Map(missing.map((photo) => [photo.image, photo])).values()];
}

/**
 * The photos of albums that the shop doesn't have. This checks the shop's own lists, because a window that has been open
 * for long may have an outdated one. The shop has a list for each stored album.
 */
export async function photosNotThere(
  shop: DataService,
  albums: readonly PrintAlbum[],
  isStored: (albumCode: string) => boolean = () => true,
): Promise<readonly MissingPhoto[] | Refusal> {
  const stored = albums.map(({ context }) => context.albumCode).filter(isStored);
  const lists = await Promise.all(stored.map((albumCode) => shop.getprojectImages({ albumCode })));
  const listed: LibraryPhoto[] = [];
  for (const list of lists) {
    if (!list.success) return list;
    listed.push(...list.data);
  }
  const pages = albums.flatMap(({ project }) => project.pages);
  const photos = await withOtherPhotos(shop, listed, photoUses({ pages }).keys());
  if ('success' in photos) return photos;
  const known = new PhotoStore();
  known.put(...photos.map(fromLibrary));
  return missingPhotos({ pages }, known);
}

interface Question {
  readonly text: string;
  readonly values: TextValues;
  /** Some of the photos only failed to upload, so that another attempt makes sense. */
  readonly canRetry: boolean;
}

/** Asks whether to order without photos that the shop doesn't have, or to upload them again first. */
export async function mayOrderWithout(
  { ask, uploads }: { readonly ask: Ask; readonly uploads: Pick<UploadService, 'retry'> },
  { text, values, canRetry }: Question,
): Promise<boolean> {
  const answer = await ask({
    title: 'se.prints.lost_title',
    text,
    values,
    buttons: [
      { answer: 'without', text: 'se.prints.lost_order' },
      ...(canRetry ? [{ answer: 'retry', text: 'modal.project_save_retry_btn' } as const] : []),
    ],
  });
  if (answer === 'retry') uploads.retry();
  return answer === 'without';
}
