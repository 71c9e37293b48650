import type { LayoutElement } from '#web/api/records/layout';
import { besideEachOther } from '../calendar/drawn/place-months';
import { pagesAwaitingMonth } from '../months';
import { isOver } from '../placement/bounds';
import { fitHolder } from '../placement/placement';
import {
  type Box,
  type MonthGrid,
  type Page,
  type PageObject,
  type Photo,
  POINT,
  type Size,
  type Text,
} from '../project';
import { newHolder, newMonthGrid } from '../templates';
import { wordsIn } from '../texts/make-room';
import { isNote } from '../texts/text-roles';
import { within, wordsAreaAround } from '../texts/words-area';
import { collage, fittingCollage } from './collage';
import { fillSlots, type Filling, type Placeable, putInto, seenSize } from './fill-slots';
import { besideLocked, grown, hasRoomFor, largestRoom } from './free-room';
import { losesHeads } from './heads';
import { keepFinished } from './keep-finished';
import type { Layout } from './layout-index';
import { areaOf, contentOf, contentOfSpread, type Place, withHolders } from './page-side';
import { isOnSide, withLayoutId } from './sides';
import { type Slot, slotsOn } from './slots';

export interface LayoutChange extends Filling {
  /** Photos to add to those that are already on the side. */
  readonly add?: readonly Placeable[];
  /** The customer's photo for each slot, instead of the side's photos. A slot without a photo stays empty. */
  readonly chosen?: readonly (Placeable | undefined)[];
  /** A new text that takes a photo's place. */
  readonly body?: Text;
  /** Puts body texts into the layout's places for text first, so that the places for photos stay free for more photos. */
  readonly keepsPhotoPlaces?: boolean;
  /** Measures a text after its lines are laid out. Without this function, texts stay where they are. */
  readonly measure?: (text: Text) => Size;
}

/** Why a text stayed where it was, although the layout has a place for texts. */
export type TextStayed = 'TEXT_MORE_THEN_TWO_LINE' | 'MORE_THEN_ONE_TEXT';

export interface Changed {
  readonly page: Page;
  readonly warning?: TextStayed;
}

/**
 * Applies a new layout to a side, or returns undefined if the layout has too few slots for the photos. Photos keep
 * their look, empty holders and blank texts are removed, a single text moves to the layout's place for text, and body
 * texts take slots that no photo needs.
 */
export function changeLayout(place: Place, layout: Layout, change: LayoutChange = {}): Changed | undefined {
  const { page, side, project, product } = place;
  const { photos, emptyHolders, texts, blankTexts, bodies } = layout.isAcross
    ? contentOfSpread(place)
    : contentOf(place);
  const all = change.chosen ?? [...photos, ...(change.add ?? [])];
  if (all.length > layout.photoCount) return undefined;

  const slots = slotsOn(layout, page, side, project, product);
  const grids = gridsOf(place, slots);
  const filling = { ...change, keepsOrder: change.keepsOrder ?? !!change.chosen };
  const added = change.body ? [change.body] : [];
  const filled = withBodies(
    place,
    fillSlots(slots, all, filling),
    [...bodies, ...added],
    texts.some(isFree) ? [] : slots,
    change.keepsPhotoPlaces,
  );
  const gone = new Set<PageObject>([
    ...photos,
    ...emptyHolders,
    ...blankTexts,
    ...bodies,
    ...grids.flatMap(({ former }) => former ?? []),
  ]);
  const objects = withHolders(place, filled.holders, gone, layout.isAcross);
  const changed = withLayoutId(
    {
      ...page,
      ...(layout.isAcross && { rightLayoutId: undefined }),
      objects: [...objects, ...grids.map(({ grid }) => grid), ...filled.bodies],
    },
    side,
    product,
    layout.ID,
  );
  const placed = placeText({ ...place, page: changed }, slots, change.measure);
  return { ...placed, page: keepFinished({ ...place, page: placed.page }, page) };
}

/**
 * Moves body texts into holders that no photo took, and then into the layout's places for text. With
 * `keepsPhotoPlaces`, places for text that have room for the words come first. A text without a free place stays where
 * it is.
 */
function withBodies(
  { page, project, product }: Place,
  holders: readonly Photo[],
  texts: readonly Text[],
  slots: readonly Slot[],
  keepsPhotoPlaces = false,
) {
  const empty = holders.filter(({ currentImageName }) => !currentImageName);
  const forText = slots.filter(({ element }) => element.type === 'text');
  const hasRoom = ({ width, height }: Slot) =>
    texts.every((text) => wordsIn({ ...text, width, height: Infinity }).height <= height);
  const first = keepsPhotoPlaces ? forText.filter(hasRoom) : [];
  const places = [...new Set<Box>([...first, ...empty, ...forText])];
  const bodies = texts.map((text, index) => {
    const place = places[index];
    if (!place) return text;
    // Photos may reach the edges of the paper, but words would be cut off there.
    const { left, top, width, height } = within<Box>(place, wordsAreaAround(place, page, project, product));
    return { ...text, left, top, width, height, angle: 0 };
  });
  const taken = new Set(places.slice(0, texts.length));
  return { holders: holders.filter((holder) => !taken.has(holder)), bodies };
}

/** Arranges the side's photos and the added ones in an even grid, for more photos than any layout has slots. */
export function asCollage(place: Place, add: readonly Placeable[] = []): Page {
  const { page, product, side } = place;
  const { photos, emptyHolders } = contentOf(place);
  const all = [...photos, ...add];
  const whole = areaOf(place);
  const area = besideMonths(page, besideLocked(page, whole));
  const boxes = (area === whole ? collage : fittingCollage)(all.map(seenSize), area);
  const holders = all.map((photo, index) => {
    const filled = putInto(newHolder(boxes[index]!), photo);
    return losesHeads(seenSize(photo), filled) ? fitHolder(filled) : filled;
  });
  const objects = withHolders(place, holders, new Set([...photos, ...emptyHolders]));
  return withLayoutId(keepFinished({ ...place, page: { ...page, objects } }, page), side, product, '');
}

/**
 * Returns the largest area above, below or beside the months of a calendar page. The gap to the months follows from
 * their distance to the page's edge.
 */
function besideMonths({ objects }: Page, area: Box): Box {
  const months = objects.filter(({ elementType }) => elementType === 'calendar-grid');
  if (!months.length) return area;
  const [right, bottom] = [area.left + area.width, area.top + area.height];
  const left = Math.max(area.left, Math.min(...months.map((month) => month.left)));
  const top = Math.max(area.top, Math.min(...months.map((month) => month.top)));
  const end = Math.min(right, Math.max(...months.map((month) => month.left + month.width)));
  const foot = Math.min(bottom, Math.max(...months.map((month) => month.top + month.height)));
  const away = Math.min(left - area.left, right - end, top - area.top, bottom - foot) / 2;
  const room = largestRoom(area, [grown({ left, top, width: end - left, height: foot - top }, away)]);
  // If a month fills the page, the photos go behind it.
  return hasRoomFor(room, area) ? room : area;
}

/** The layout's places for text that are still free. New texts go there first. */
export function freeTextSlots(place: Place, layout: Layout | undefined): readonly Slot[] {
  if (!layout?.textCount) return [];
  const { texts, blankTexts } = contentOf(place);
  return slotsOn(layout, place.page, place.side, place.project, place.product).filter(
    (slot) =>
      slot.element.type === 'text' &&
      ![...texts, ...blankTexts].some((text) => isOver(text, slot) || isOver(slot, text)),
  );
}

/** Fits a text into the layout's place for text: in its width, and vertically centred. A box fills the whole place. */
export function inTextSlot(text: Text, slot: Slot, measure: (text: Text) => Size): Text {
  const wide = { ...text, width: slot.width, angle: 0 };
  const { height } = isBox(text) ? slot : measure(wide);
  return { ...wide, height, left: slot.left, top: slot.top + (slot.height - height) / 2 };
}

/** Whether a text may move to a layout's place for text. */
const isFree = (text: Text): boolean => !isNote(text);

const isBox = ({ boxFill }: Text): boolean => boxFill !== undefined;

function placeText(place: Place, slots: readonly Slot[], measure: LayoutChange['measure']): Changed {
  const { page } = place;
  const texts = contentOf(place).texts.filter(isFree);
  const slot = slots.find(({ element }) => element.type === 'text');
  const [text] = texts;
  if (texts.length > 1) return { page, warning: 'MORE_THEN_ONE_TEXT' };
  if (!text || !slot || !measure) return { page };
  const moved = inTextSlot(text, slot, measure);
  if (!isBox(text) && moved.height > TWO_LINES * text.fontSize * POINT)
    return { page, warning: 'TEXT_MORE_THEN_TWO_LINE' };
  return { page: { ...page, objects: page.objects.map((object) => (object === text ? moved : object)) } };
}

/** Height of two and a half lines as a multiple of the font size. A higher text has a third line. */
const TWO_LINES = 3;

/**
 * Moves the side's months to the layout's places for them. Surplus months share the last place, and only a page that is
 * still waiting for its month gets new ones.
 */
function gridsOf(
  { project, page, side, product }: Place,
  slots: readonly Slot[],
): readonly { readonly former?: MonthGrid; readonly grid: MonthGrid }[] {
  const there = page.objects.filter(
    (object): object is MonthGrid => object.elementType === 'calendar-grid' && isOnSide(object, page, side, product),
  );
  const places = slots.filter(({ element }) => element.type === 'Grid');
  if (!places.length) return [];
  const isWaiting = pagesAwaitingMonth(project).some(({ id }) => id === page.id);
  const count = isWaiting ? Math.max(places.length, there.length) : there.length;
  return places.slice(0, count).flatMap(({ element, left, top, width, height }, place) => {
    const isLast = place === places.length - 1;
    return besideEachOther({ left, top, width, height }, isLast ? count - place : 1).map((box, index) => {
      const former = there[place + index];
      return { former, grid: { ...(former ?? newMonthGrid('', box)), ...gridLook(element), ...box } };
    });
  });
}

function gridLook({ calendarType, sundayColor, sunday2Color, holidayColor, dateColor }: LayoutElement) {
  return {
    ...(calendarType && { calendarType }),
    ...(sundayColor && { sundayColor }),
    ...(sunday2Color && { sunday2Color }),
    ...(holidayColor && { holidayColor }),
    ...(dateColor && { dateColor }),
  };
}
