import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import { chooseCover, worthForWhole } from './choose-cover';
import { choosePhotos, type Known } from './choose-photos';

/**
 * For a card with fewer places than photos: the one that stands for all of them comes first, into this place, and then the
 * best of each part of their story. Where the good ones leave places, others take them, all in their order.
 */
export function chooseFew(
  photos: readonly PhotoRecord[],
  known: Known,
  count: number,
  front: Size,
): readonly PhotoRecord[] {
  const good = choosePhotos(photos, known).photos;
  if (good.length <= count) {
    const others = photos.filter((photo) => !good.includes(photo)).slice(0, count - good.length);
    return photos.filter((photo) => good.includes(photo) || others.includes(photo));
  }
  const cover = chooseCover(good, photos, known, front)?.photo ?? good[0]!;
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
