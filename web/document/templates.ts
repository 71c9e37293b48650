import { newId } from './new-id';
import type { Background, Box, Clipart, MonthGrid, Overlay, Page, Photo, Text } from './project';
import { filledBox } from './stored/halves';

/** Functions that create the objects of a page. */

const placed = ({ left, top, width, height }: Box) => ({ left, top, width, height, angle: 0 });

/** An empty holder that belongs to the customer. */
export function newHolder({ left, top, width, height }: Box, angle = 0): Photo {
  const elementId = newId();
  const name = `image${elementId}`;
  return { left, top, width, height, angle, elementType: 'image', elementId, name, owner: 'user' };
}

/** A text that shows `hint` until the customer types. */
export function newText(hint: string, box: Box): Text {
  const elementId = crypto.randomUUID();
  return {
    ...placed(box),
    elementType: 'text',
    elementId,
    name: `text-${elementId}`,
    text: '',
    pt: hint,
    fontFamily: 'Roboto',
    fontSize: 34,
    textAlign: 'center',
    fill: '#000000',
  };
}

export function newClipart(currentImageName: string, box: Box): Clipart {
  const elementId = crypto.randomUUID();
  return { ...placed(box), elementType: 'clipart', elementId, name: `clipart-${elementId}`, currentImageName };
}

/** A sticker that the customer chose. Its name distinguishes it from the cliparts of a design. */
export function newOwnClipart(currentImageName: string, box: Box): Clipart {
  const sticker = newClipart(currentImageName, box);
  return { ...sticker, name: stickerName(sticker.elementId) };
}
export const stickerName = (elementId: string): string => `sticker-${elementId}`;
export const isSticker = ({ name }: Pick<Clipart, 'name'>): boolean => name.startsWith(stickerName(''));

/** A month grid. Its place in the project determines which month it shows. */
export function newMonthGrid(calendarType: string, box: Box): MonthGrid {
  const elementId = newId();
  return { ...placed(box), elementType: 'calendar-grid', elementId, name: `grid-${elementId}`, calendarType };
}

/** One half of a spread, or all of the page. */
export type Side = 'left' | 'right' | 'spread';

function covering(page: Page, side: Side) {
  const isSpread = side === 'spread' || page.kind !== 'spread';
  return {
    ...placed(filledBox({ page, side: side === 'right' ? 'right' : 'left' }, isSpread)),
    elementId: crypto.randomUUID(),
    owner: 'admin',
    isSpread,
  } as const;
}
const sideName = (isSpread: boolean, side: Side): string => (isSpread ? 'spread' : `${side}-page`);

/** A white background; give it a `fill` or a picture. */
export function newBackground(page: Page, side: Side): Background {
  const common = covering(page, side);
  return {
    ...common,
    elementType: 'background',
    name: `${sideName(common.isSpread, side)}-background`,
    fill: '#FFFFFF',
  };
}

export function newOverlay(page: Page, side: Side, currentImageName: string): Overlay {
  const common = covering(page, side);
  return { ...common, elementType: 'overlay', name: `${sideName(common.isSpread, side)}-overlay`, currentImageName };
}
