import { afterNextRender, effect, inject, Injector, type Signal, untracked } from '@angular/core';
import type { PhotoGrid } from '#web/photos/library/photo-grid';
import { ProjectPhotos } from '../project-photos';

/** Photos as a list shows them. */
interface Listed {
  readonly id: string;
  readonly photos: readonly { readonly Image: string }[];
}

/** A list goes to the photos that came last, once they are there. */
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
