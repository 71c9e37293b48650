import { boundsOf } from '#web/document/placement/bounds';
import { withTextSize } from '#web/document/placement/placement';
import { type Box, SPINE_TEXT, type Text } from '#web/document/project';
import { withScaledFontSize } from '#web/document/texts/text-styles';
import type { EditorPolicy } from '../policy';
import { isBoxed, makeText } from './text-box';
import { textSize } from './text-layout';

/** Tolerance for lengths, in centimetres. */
const HAIR = 1e-6;

/**
 * Fits a new or changed text into its place, whichever tool wrote it. The text of a spine stays on one line. Others
 * shrink if the editor wants it, and then take the size of their lines.
 */
export function fitText(record: Text, area: Box, { textsFitBox }: Pick<EditorPolicy, 'textsFitBox'>): Text {
  const text = record.name === SPINE_TEXT ? oneLine(record) : textsFitBox ? fitPlace(record, area) : record;
  const size = textSize(text);
  const fits = Math.abs(size.width - text.width) < HAIR && Math.abs(size.height - text.height) < HAIR;
  return fits ? text : withTextSize(text, size);
}

function oneLine(record: Text): Text {
  const text = record.text.replace(/\s*\n\s*/g, ' ');
  const line = text === record.text ? record : { ...record, text };
  return shrunk(line, 6, (each) => makeText(each).textLines.length <= 1);
}

const fitPlace = (record: Text, area: Box): Text =>
  shrunk(record, 5, isBoxed(record) ? (each) => fitsBox(each, area) : (each) => fitsPage(each, record, area));

/** Lines are centred in their box. Where the box reaches beyond the area for words, they keep away from its edge. */
function fitsBox(text: Text, area: Box): boolean {
  const { width, height } = textSize({ ...text, boxFill: undefined });
  const middle = text.top + text.height / 2;
  const room = text.angle ? text.height : 2 * Math.min(middle - area.top, area.top + area.height - middle);
  return width <= text.width + HAIR && height <= Math.min(text.height, Math.max(room, text.height / 2)) + HAIR;
}

/** A text without a box may grow beyond its former place, but not beyond the area for words. */
function fitsPage(text: Text, former: Text, area: Box): boolean {
  const [was, is] = [boundsOf(former), boundsOf(withTextSize(text, textSize(text)))];
  return (
    is.left >= Math.min(was.left, area.left) - HAIR &&
    is.top >= Math.min(was.top, area.top) - HAIR &&
    is.left + is.width <= Math.max(was.left + was.width, area.left + area.width) + HAIR &&
    is.top + is.height <= Math.max(was.top + was.height, area.top + area.height) + HAIR
  );
}

/** Returns the record with the largest whole font size that fits, but never less than `least`. */
function shrunk(record: Text, least: number, fits: (record: Text) => boolean): Text {
  let smaller = record;
  while (smaller.fontSize > least && !fits(smaller))
    smaller = withScaledFontSize(record, Math.max(least, Math.ceil(smaller.fontSize) - 1));
  return smaller;
}
