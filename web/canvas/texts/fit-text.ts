import { boundsOf, enclosing, moveInto } from '#web/document/placement/bounds';
import { withTextSize } from '#web/document/placement/placement';
import { type Box, type PageObject, SPINE_TEXT, type Text } from '#web/document/project';
import { withScaledFontSize } from '#web/document/texts/text-styles';
import type { EditorPolicy } from '../policy';
import { isBoxed, makeText } from './text-box';
import { textSize } from './text-layout';

/** Tolerance for lengths, in centimetres. */
const HAIR = 1e-6;

/**
 * Fits a new or changed text into its place, whichever tool wrote it. The text of a spine stays on one line. Others
 * shrink unless they are typed on the page, and then take the size of their lines. A text that has shrunk grows again
 * when there is room, until another font size is chosen.
 */
export function fitText(record: Text, area: Box, { typing }: Pick<EditorPolicy, 'typing'>, former?: PageObject): Text {
  const isResized = former?.elementType === 'text' && former.fontSize !== record.fontSize;
  const wanted = isResized && record.fullSize ? { ...record, fullSize: undefined } : record;
  const isSpine = record.name === SPINE_TEXT;
  // A text may grow beyond its former place, but not beyond the area for words.
  const room = enclosing(boundsOf(record), area);
  const text = isSpine ? oneLine(wanted) : typing === 'elsewhere' ? fitPlace(wanted, area, room) : wanted;
  const size = textSize(text);
  if (Math.abs(size.width - text.width) < HAIR && Math.abs(size.height - text.height) < HAIR) return text;
  const sized = withTextSize(text, size);
  if (isSpine || typing === 'page') return sized;
  // In the smallest size, a very long word or text may still be larger than its place.
  const box = boundsOf(sized);
  const { left, top } = moveInto(box, room);
  return { ...sized, left: sized.left + left - box.left, top: sized.top + top - box.top };
}

function oneLine(record: Text): Text {
  const text = record.text.replace(/\s*\n\s*/g, ' ');
  const line = text === record.text ? record : { ...record, text };
  return shrunk(line, 6, (each) => makeText(each).textLines.length <= 1);
}

const fitPlace = (record: Text, area: Box, room: Box): Text =>
  shrunk(record, 5, isBoxed(record) ? (each) => fitsBox(each, area) : (each) => isWithin(boxOf(each), room));

const boxOf = (text: Text): Box => boundsOf(withTextSize(text, textSize(text)));

const isWithin = (box: Box, room: Box): boolean => {
  const { left, top, width, height } = enclosing(box, room);
  return left + HAIR > room.left && top + HAIR > room.top && width < room.width + HAIR && height < room.height + HAIR;
};

/** Lines are centred in their box. Where the box reaches beyond the area for words, they keep away from its edge. */
function fitsBox(text: Text, area: Box): boolean {
  const { width, height } = textSize({ ...text, boxFill: undefined });
  const middle = text.top + text.height / 2;
  const room = text.angle ? text.height : 2 * Math.min(middle - area.top, area.top + area.height - middle);
  return width <= text.width + HAIR && height <= Math.min(text.height, Math.max(room, text.height / 2)) + HAIR;
}

/** Returns the record with the largest whole font size that fits, but never less than `least`. */
function shrunk(record: Text, least: number, fits: (record: Text) => boolean): Text {
  const full = record.fullSize ?? record.fontSize;
  const whole = full === record.fontSize ? record : withScaledFontSize(record, full);
  let smaller = whole;
  while (smaller.fontSize > least && !fits(smaller))
    smaller = withScaledFontSize(whole, Math.max(least, Math.ceil(smaller.fontSize) - 1));
  if (smaller.fontSize === record.fontSize) return record;
  return { ...smaller, fullSize: smaller === whole ? undefined : full };
}
