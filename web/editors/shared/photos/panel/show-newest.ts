import { afterNextRender, effect, inject, Injector, type Signal, untracked } from '@angular/core';
import type { PhotoGrid } from '#web/photos/library/photo-grid';
import { ProjectPhotos } from '../project-photos';

/** A group of photos in a list. */
interface Listed {
  readonly id: string;
  readonly photos: readonly { readonly Image: string }[];
}

/** Scrolls a list to the photos that were added last, once they are in the list. */
export function showNewest(grid: Signal<PhotoGrid | undefined>, groups: () => readonly Listed[]): void {
  const photos = inject(ProjectPhotos);
  const injector = inject(Injector);
  let shown = photos.newest()[0];
  effect(() => {
    const [image] = photos.newest();
    if (!image || image === shown) return;
    shown = image;
    const found = untracked(groups).flatMap(({ id, photos: listed }) => {
      const place = listed.findIndex((photo) => photo.Image === image);
      return place < 0 ? [] : [{ id, place }];
    })[0];
    if (found) afterNextRender(() => grid()?.show(found.id, found.place), { injector });
  });
}
