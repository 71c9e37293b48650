import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import { chooseCover, worthForWhole } from './choose-cover';
import { choosePhotos, type Known } from './choose-photos';

/**
 * For a card with fewer places than photos: the one that stands for all of them comes first, into this place, and then the
 * best of each part of their story. All photos in their order, where there are no more than places.
 */
export function chooseFew(
  photos: readonly PhotoRecord[],
  known: Known,
  count: number,
  front: Size,
): readonly PhotoRecord[] {
  const good = choosePhotos(photos, known).photos;
  const cover = good.length > count ? chooseCover(good, photos, known, front)?.photo : undefined;
  if (!cover) return photos;
  const others = good.filter((photo) => photo !== cover);
  const worth = worthForWhole(others, photos, known, front);
  const share = others.length / Math.max(count - 1, 1);
  const parts = Array.from({ length: count - 1 }, (_, index) =>
    others.slice(Math.round(index * share), Math.round((index + 1) * share)),
  );
  return [
    cover,
    ...parts.map((part) =>
      part.reduce((best, each) => (worth.get(each.Image)! > worth.get(best.Image)! ? each : best)),
    ),
  ];
}
