import { type FabricObject, Textbox } from 'fabric';
import type { StoredForm } from '#web/document/context';
import { withTextSize } from '#web/document/placement/placement';
import { type PageObject, POINT, type Text } from '#web/document/project';
import { withScaledFontSize } from '#web/document/texts/text-styles';
import { setBoxHeight } from '../texts/page-text';
import { isBoxed, LINE_FIELDS, makeText, showsPlaceholder, textColours, textOptions } from '../texts/text-box';
import { sizeOf } from '../texts/text-layout';
import { MonthBox } from './month-box';
import { PictureBox } from './picture-box';

/** An object on the canvas that shows a record. */
export type Live = PictureBox | MonthBox | Textbox;

export function makeLive(record: PageObject, form?: StoredForm): Live {
  const object = newObject(record, form);
  // The object was made from this record, so its lines are set already.
  applyRecord(object, record, record);
  return object;
}

function newObject(record: PageObject, form?: StoredForm): Live {
  if (record.elementType === 'text') return makeText(record);
  return record.elementType === 'calendar-grid' ? new MonthBox(record) : new PictureBox(record, form);
}

export function isLive(object: FabricObject): object is Live {
  return object instanceof PictureBox || object instanceof MonthBox || object instanceof Textbox;
}

/**
 * Updates an object from a record. The object must not be part of a multiple selection, which has its own coordinates.
 * `shown` is the record that the object shows so far. If its lines are the same, they aren't set again.
 */
export function applyRecord(object: Live, record: PageObject, shown?: PageObject): void {
  object.set({
    ...middleOf(record),
    angle: record.angle,
    opacity: record.opacity ?? 1,
    flipX: record.flipX ?? false,
    flipY: record.flipY ?? false,
  });
  if (object instanceof Textbox) {
    if (record.elementType === 'text') applyText(object, record, shown);
  } else {
    object.record = record as typeof object.record;
    object.set({ width: record.width, height: record.height, scaleX: 1, scaleY: 1, dirty: true });
  }
  object.setCoords();
}

function applyText(object: Textbox, record: Text, shown?: PageObject): void {
  const sameLines = shown?.elementType === 'text' && LINE_FIELDS.every((field) => record[field] === shown[field]);
  object.set({ ...(sameLines ? {} : textOptions(record)), ...textColours(record), scaleX: POINT, scaleY: POINT });
  if (shown !== record) setBoxHeight(object, isBoxed(record) ? record.height / POINT : undefined);
  if (showsPlaceholder(record)) object.opacity *= 0.5;
  // The stored size may differ from the measured one, so the text keeps its upper edge.
  object.set(middleOf(withTextSize(record, sizeOf(object))));
}

function middleOf(box: PageObject) {
  return { left: box.left + box.width / 2, top: box.top + box.height / 2 };
}

/** Returns the record of an object after a gesture, also if the object is part of a multiple selection. */
export function recordAfterGesture(object: Live, record: PageObject): PageObject {
  const matrix = object.calcTransformMatrix();
  const [scaleX, scaleY] = [Math.hypot(matrix[0], matrix[1]), Math.hypot(matrix[2], matrix[3])];
  const [width, height] = [object.width * scaleX, object.height * scaleY];
  // Mirroring reverses the first column of the matrix.
  const way = object.flipX ? -1 : 1;
  const angle = (Math.atan2(way * matrix[1], way * matrix[0]) * 180) / Math.PI;
  return {
    ...resized(object, record, { width, height, scale: scaleX / POINT }),
    left: matrix[4] - width / 2,
    top: matrix[5] - height / 2,
    angle: tidy((angle + 360) % 360),
  };
}

function resized(object: Live, record: PageObject, to: { width: number; height: number; scale: number }): PageObject {
  if (record.elementType === 'text') {
    const { width, height, scale } = to;
    if (Math.abs(scale - 1) < 1e-6 || isBoxed(record)) return { ...record, width, height };
    return { ...withScaledFontSize(record, round(record.fontSize * scale)), width, height };
  }
  const same = Math.abs(to.width - record.width) < 1e-6 && Math.abs(to.height - record.height) < 1e-6;
  if (same) return record;
  return object instanceof PictureBox
    ? object.resized(to.width, to.height)
    : { ...record, width: to.width, height: to.height };
}

const round = (value: number) => Math.round(value * 100) / 100;
/** Calculating with matrices leaves angles like 359.9999999. */
const tidy = (angle: number) => (Math.round(angle * 1e6) / 1e6) % 360;
