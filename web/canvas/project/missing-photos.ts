import { photoOn } from '#web/document/changes';
import { isLost } from '#web/document/photo-record';
import type { Project } from '#web/document/project';
import type { PhotoStore } from '#web/photos/photo-store';

/** A photo on the pages that won't be printed, as the shop doesn't have it. */
export interface MissingPhoto {
  readonly image: string;
  /** What the customer calls it. */
  readonly name: string;
}

export function missingPhotos({ pages }: Pick<Project, 'pages'>, known: PhotoStore): readonly MissingPhoto[] {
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

/** The first few names, and how many more there are. */
export const shortList = (names: readonly string[]): string =>
  names.slice(0, 5).join(', ') + (names.length > 5 ? ` … (+${names.length - 5})` : '');
