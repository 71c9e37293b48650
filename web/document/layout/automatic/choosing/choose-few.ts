import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import { chooseCover, worthForWhole } from './choose-cover';
import { choosePhotos, inTime, type Known } from './choose-photos';

/**
 * For a product with its own places: the photo that stands for all of them comes first, into this place, and then the best of
 * each part of their story. What came out badly, and second shots, only take places that would stay empty.
 */
export function chooseFew(
  photos: readonly PhotoRecord[],
  known: Known,
  count: number,
  front: Size,
): readonly PhotoRecord[] {
  const { photos: good, leftOut } = choosePhotos(photos, known);
  const back = leftOut.slice(0, Math.max(count - good.length, 0)).map(({ photo }) => photo);
  const there = inTime([...good, ...back]);
  const cover = chooseCover(good.length ? good : there, photos, known, front)?.photo;
  const others = there.filter((photo) => photo !== cover);
  const worth = worthForWhole(others, photos, known, front);
  const parts = Math.min(count - 1, others.length);
  const share = others.length / parts;
  const best = Array.from({ length: parts }, (_, index) =>
    others
      .slice(Math.round(index * share), Math.round((index + 1) * share))
      .reduce((one, other) => (worth.get(other.Image)! > worth.get(one.Image)! ? other : one)),
  );
  return cover ? [cover, ...best] : best;
}
