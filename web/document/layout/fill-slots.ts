import { type PhotoRecord, photoSize } from '../photo-record';
import { fillHolder, fitHolder, refillHolder } from '../placement/placement';
import type { Photo, Size } from '../project';
import { newHolder } from '../templates';
import { losesHeads, type Seen, spanOf } from './heads';
import type { Layout } from './layout-index';
import { isPortrait } from './search';
import type { Slot } from './slots';

/** A photo to be placed, either from the library or from the page with its border, mask and filters. */
export type Placeable = PhotoRecord | Photo;

const isPlaced = (photo: Placeable): photo is Photo => 'elementType' in photo;

/** The uncropped size of a photo: in centimetres on a page, in pixels otherwise. Only the latter may have heads. */
export function seenSize(photo: Placeable): Seen {
  if (isPlaced(photo)) return { width: photo.imageWidth ?? photo.width, height: photo.imageHeight ?? photo.height };
  const faces = photo.analysis?.faces;
  return { ...photoSize(photo), heads: faces?.length ? spanOf(faces, { shoulders: true }) : undefined };
}

/** Finds a photo of the project by `Image`. */
export type RecordOf = (image: string) => PhotoRecord | undefined;

/** The size of a photo like `seenSize`, also with the heads of photos on a page, unless the customer has turned them. */
export function sizeWithHeads(photo: Placeable, recordOf?: RecordOf): Seen {
  const record = isPlaced(photo) && !photo.rotation && recordOf?.(photo.currentImageName ?? '');
  return record ? { ...seenSize(photo), heads: seenSize(record).heads } : seenSize(photo);
}

/**
 * Assigns photos to slots: first by orientation, and then the slots that are still empty take the remaining photos.
 * Photos or slots of the same orientation are always in order. Returns the photo's index for each slot, or undefined for
 * a slot that stays empty.
 */
export function matchPhotos(slots: readonly Size[], photos: readonly Size[]): readonly (number | undefined)[] {
  const [upright, lying]: [number[], number[]] = [[], []];
  photos.forEach((photo, index) => (isPortrait(photo) ? upright : lying).push(index));
  const chosen = slots.map((slot) => (isPortrait(slot) ? upright : lying).shift());
  if (!chosen.includes(undefined) || !(upright.length || lying.length)) return chosen;
  const left = [...upright, ...lying];
  return inOrder(chosen.map((photo) => photo ?? left.shift()));

  /** Exchanges photos as long as that brings two into order without putting more into slots of the other orientation. */
  function inOrder(given: readonly (number | undefined)[]): readonly (number | undefined)[] {
    for (let one = 0; one < given.length; one++)
      for (let other = one + 1; other < given.length; other++) {
        const [first, second] = [given[one], given[other]];
        if (first === undefined || second === undefined || first < second) continue;
        const isAlike =
          isPortrait(slots[one]!) === isPortrait(slots[other]!) ||
          isPortrait(photos[first]!) === isPortrait(photos[second]!);
        if (isAlike) return inOrder(given.with(one, second).with(other, first));
      }
    return given;
  }
}

/** Prefers layouts in which the fewest photos lose people. */
export function showingHeads(layouts: readonly Layout[], photos: readonly Placeable[]): readonly Layout[] {
  const sizes = photos.map(seenSize);
  if (!sizes.some(({ heads }) => heads)) return layouts;
  const lost = layouts.map(({ elements }) => {
    const places = elements.flatMap(({ type, w, h }) => (type === 'image' ? { width: w, height: h } : []));
    return matchPhotos(places, sizes).filter((at, index) => at !== undefined && losesHeads(sizes[at]!, places[index]!))
      .length;
  });
  return layouts.filter((_, index) => lost[index] === Math.min(...lost));
}

export interface Filling {
  /** Whether a photo is shown whole instead of cropped, given the number of photos in the layout and its place. */
  readonly showsWhole?: (photo: Seen, photoCount: number, place: Size) => boolean;
  /** Keeps each photo in the slot that the customer chose for it. */
  readonly keepsOrder?: boolean;
}

/** Creates holders for a layout's photo slots and fills as many as there are photos. */
export function fillSlots(
  slots: readonly Slot[],
  photos: readonly (Placeable | undefined)[],
  { showsWhole, keepsOrder }: Filling = {},
): readonly Photo[] {
  const places = slots.filter(({ element }) => element.type === 'image');
  const chosen = keepsOrder ? photos : choose();
  return places.map((slot, index) => {
    const photo = chosen[index];
    if (!photo) return holderOf(slot);
    const filled = putInto(holderOf(slot), photo);
    return showsWhole?.(seenSize(photo), places.length, slot) ? fitHolder(filled) : filled;
  });

  function choose(): readonly (Placeable | undefined)[] {
    const there = photos.filter((photo) => photo !== undefined);
    return matchPhotos(places, there.map(seenSize)).map((index) => there[index ?? -1]);
  }
}

function holderOf(slot: Slot): Photo {
  const { r, sn, aoul, acul } = slot.element;
  const holder: { -readonly [Field in keyof Photo]: Photo[Field] } = newHolder(slot, Number(r) || 0);
  if (sn !== undefined) holder.slot = String(sn);
  if (isNo(aoul)) holder.mayBeUnlocked = false;
  if (isNo(acul)) holder.mayContentBeUnlocked = false;
  return holder;
}

/** Older layouts store booleans as text. */
const isNo = (value: unknown): boolean => value === false || value === 'false';

export const putInto = (holder: Photo, photo: Placeable): Photo =>
  isPlaced(photo) ? moved(photo, holder) : fillHolder(holder, photo);

export const isLong = ({ width, height }: Size): boolean => width > 2 * height || height > 2 * width;

/** Whether a photo on a page that stands by itself is shown whole: a long one, or one that would lose people. */
export const needsWhole = (photo: Seen, _photoCount: number, place: Size): boolean =>
  isLong(photo) || losesHeads(photo, place);

/**
 * Whether a long photo is shown whole. Among other photos, a portrait photo in the format of a phone's screen fills its
 * place, because gaps beside it would look like a mistake.
 */
export const staysWhole = (photo: Size, photoCount: number): boolean =>
  isLong(photo) && (photoCount === 1 || photo.width > photo.height || photo.height > 2.4 * photo.width);

/** Sizes in centimetres that differ by less are the same. */
const ROUNDING = 0.001;

/** Moves a photo with its look to another holder. In a holder of the same size, its visible part stays the same. */
function moved(photo: Photo, holder: Photo): Photo {
  const { left, top, width, height, angle, slot, mayBeUnlocked, mayContentBeUnlocked } = holder;
  const { groupId: _group, fillWidth: _width, fillHeight: _height, ...rest } = photo;
  const place = { left, top, width, height, angle, slot, mayBeUnlocked, mayContentBeUnlocked };
  const isAsLarge = Math.max(Math.abs(photo.width - width), Math.abs(photo.height - height)) < ROUNDING;
  if (isAsLarge && !photo.isFitImage) return { ...rest, ...place, width: photo.width, height: photo.height };
  return refillHolder({ ...rest, ...place, isFitImage: false });
}
