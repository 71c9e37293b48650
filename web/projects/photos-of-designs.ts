import type { DataService } from '#web/api/data-service';
import { withPhotos } from '#web/document/changes';
import { type Design, photosOfDesigns, withOwnPhotos } from '#web/document/designs/read-design';
import type { Project } from '#web/document/project';
import { fromLibrary } from '#web/photos/photo-records';
import type { PhotoStore } from '#web/photos/photo-store';

/** Loads the photos that designs contain. Returns the designs with them, and a function that adds them to a project. */
export async function withPhotosOf(
  shop: DataService,
  photos: PhotoStore,
  designs: readonly Design[],
): Promise<{ readonly designs: readonly Design[]; readonly addPhotos: (project: Project) => Project }> {
  const names = photosOfDesigns(designs);
  const reply = names.length ? await shop.loadImagesByIds({ ids: names.join(',') }) : undefined;
  const found = reply?.success ? reply.images.map(fromLibrary) : [];
  photos.put(...found);
  return {
    designs: designs.map((design) => withOwnPhotos(design, found)),
    addPhotos: (project) => withPhotos(project, found),
  };
}
