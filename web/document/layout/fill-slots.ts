import { type PhotoRecord, photoSize } from '../photo-record';
import { fillHolder, fitHolder, refillHolder } from '../placement/placement';
import type { Photo, Size } from '../project';
import { newHolder } from '../templates';
import { isPortrait } from './search';
import type { Slot } from './slots';

/** A photo to be placed: one of the library, or one that lies on the page and keeps its border, mask and filters. */
export type Placeable = PhotoRecord | Photo;

const isPlaced = (photo: Placeable): photo is Photo => 'elementType' in photo;

/** How large a photo is seen, in any unit. */
export const seenSize = (photo: Placeable): Size =>
  isPlaced(photo)
    ? { width: photo.imageWidth ?? photo.width, height: photo.imageHeight ?? photo.height }
    : photoSize(photo);

/**
 * Which photo goes into which slot: the first one of the slot's orientation that is left, and once every slot has had its
 * choice, the last or the first of those left. Answers the photo's place in its list, or nothing for a slot that stays
 * empty.
 */
export function matchPhotos(
  slots: readonly Size[],
  photos: readonly Size[],
  noneFits: 'last' | 'first' = 'last',
): readonly (number | undefined)[] {
  const left = photos.map((_, index) => index);
  const chosen = slots.map((slot) => {
    const fitting = left.findIndex((index) => isPortrait(photos[index]!) === isPortrait(slot));
    return fitting < 0 ? undefined : left.splice(fitting, 1)[0];
  });
  return chosen.map((photo) => photo ?? (noneFits === 'last' ? left.pop() : left.shift()));
}

export interface Filling {
  /** Which photos are shown whole instead of cut, among so many. */
  readonly showsWhole?: (photo: Size, photoCount: number) => boolean;
  readonly noneFits?: 'last' | 'first';
  /** Each photo stays in the slot that the customer gave it. */
  readonly keepsOrder?: boolean;
}

/** Holders for a layout's photo slots, filled as far as there are photos. */
export function fillSlots(
  slots: readonly Slot[],
  photos: readonly (Placeable | undefined)[],
  { showsWhole, noneFits, keepsOrder }: Filling = {},
): readonly Photo[] {
  const places = slots.filter(({ element }) => element.type === 'image');
  const chosen = keepsOrder ? photos : choose();
  return places.map((slot, index) => {
    const photo = chosen[index];
    if (!photo) return holderOf(slot);
    const filled = putInto(holderOf(slot), photo);
    return showsWhole?.(seenSize(photo), places.length) ? fitHolder(filled) : filled;
  });

  function choose(): readonly (Placeable | undefined)[] {
    const there = photos.filter((photo) => photo !== undefined);
    return matchPhotos(places, there.map(seenSize), noneFits).map((index) => there[index ?? -1]);
  }
}

/** The empty holder that a slot asks for. */
function holderOf(slot: Slot): Photo {
  const { r, sn, aoul, acul } = slot.element;
  const holder: { -readonly [Field in keyof Photo]: Photo[Field] } = newHolder(slot, Number(r) || 0);
  if (sn !== undefined) holder.slot = String(sn);
  if (isNo(aoul)) holder.mayBeUnlocked = false;
  if (isNo(acul)) holder.mayContentBeUnlocked = false;
  return holder;
}

/** Older layouts have texts where newer ones have truth values. */
const isNo = (value: unknown): boolean => value === false || value === 'false';

export const putInto = (holder: Photo, photo: Placeable): Photo =>
  isPlaced(photo) ? moved(photo, holder) : fillHolder(holder, photo);

export const isLong = ({ width, height }: Size): boolean => width > 2 * height || height > 2 * width;

/** A long photo. Among others an upright one as high as a phone's screen fills its place: gaps beside it look like mistakes. */
export const staysWhole = (photo: Size, photoCount: number): boolean =>
  isLong(photo) && (photoCount === 1 || photo.width > photo.height || photo.height > 2.4 * photo.width);

/** The photo as it is, with its look, in the place of another holder: with the same part of it, where that is as large. */
function moved(photo: Photo, holder: Photo): Photo {
  const { left, top, width, height, angle, slot, mayBeUnlocked, mayContentBeUnlocked } = holder;
  const { groupId: _group, fillWidth: _width, fillHeight: _height, ...rest } = photo;
  const place = { left, top, width, height, angle, slot, mayBeUnlocked, mayContentBeUnlocked };
  const isAsLarge = !photo.isFitImage && photo.width === width && photo.height === height;
  return isAsLarge ? { ...rest, ...place } : refillHolder({ ...rest, ...place, isFitImage: false });
}
