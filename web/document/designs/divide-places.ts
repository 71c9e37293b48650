import { turned } from '../placement/bounds';
import type { Photo } from '../project';
import { newHolder } from '../templates';

/** The gap between the halves of a place, as a fraction of the place's longer side. */
const GAP = 0.02;

/** Creates places for `count` photos by halving the largest ones, if there are any, until there are enough. */
export function dividePlaces(places: readonly Photo[], count: number): readonly Photo[] {
  if (!places.length) return places;
  const divided = [...places];
  while (divided.length < count) {
    const area = (index: number) => divided[index]!.width * divided[index]!.height;
    const largest = divided.reduce((best, _, index) => (area(index) > area(best) * 1.001 ? index : best), 0);
    divided.splice(largest, 1, ...halved(divided[largest]!));
  }
  return divided;
}

/** Halves a place: side by side if it is wide, one above the other if it is high. Both halves keep its angle. */
function halved(place: Photo): readonly [Photo, Photo] {
  const isWide = place.width >= place.height;
  const gap = GAP * Math.max(place.width, place.height);
  const width = isWide ? (place.width - gap) / 2 : place.width;
  const height = isWide ? place.height : (place.height - gap) / 2;
  const way = isWide ? { x: (width + gap) / 2, y: 0 } : { x: 0, y: (height + gap) / 2 };
  const { x, y } = turned(way, place.angle);
  const at = (sign: 1 | -1) => ({
    left: place.left + (place.width - width) / 2 + sign * x,
    top: place.top + (place.height - height) / 2 + sign * y,
    width,
    height,
  });
  const { elementId: _id, name: _name, slot: _slot, ...look } = place;
  return [
    { ...place, ...at(-1) },
    { ...newHolder(at(1)), ...look, ...at(1) },
  ];
}
