import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import { chooseCover, worthForWhole } from './choose-cover';
import { choosePhotos, inTime, type Known } from './choose-photos';

/**
 * Chooses photos for a product with a fixed number of places. The photo that best represents all of them comes first,
 * for the place `front`, followed by the best photo of each period. Second shots and photos that came out badly only
 * take places that would stay empty.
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
