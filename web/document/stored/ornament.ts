/*
 * Writes and reads cliparts and overlays, which share the stored type `ornament` and differ in
 * their `elementType`. A clipart is stored with its own box, moved to the sheet. An overlay is
 * stored with the size and corner of its picture, which `cornerOnSheet` calculates and
 * `pictureInBox` turns back into a box.
 */
import type { Clipart, Overlay } from '../project';
import { cornerOnSheet, pictureInBox } from './background';
import { spansPage } from './halves';
import {
  type NodePlace,
  type StoredNode,
  type WriteNode,
  alphaChild,
  lockChildren,
  readCommon,
  linkAttributes,
} from './node';
import { escapeXml, returnUpto4Decimal as cm } from './xml';

/**
 * The owner is written as `admin` whatever the object says, and missing locks are written as
 * `false`.
 */
const attributes = (object: Clipart | Overlay, place: NodePlace): string =>
  `type="ornament" elementType="${object.elementType}" depth="${place.depth}" nodeId="${place.depth + 1}"` +
  ` owner="admin" isLocked="${object.isLocked ?? false}"${linkAttributes(object, place)}` +
  ` isEditLocked="${object.isContentLocked ?? false}"`;
const source = ({ currentImageName = '' }: Clipart | Overlay): string =>
  `<source>${escapeXml(currentImageName)}</source>`;
const name = (object: Clipart | Overlay): string => (object.name ? `<name>${escapeXml(object.name)}</name>` : '');

/**
 * The left edge is relative to the sheet: 25 on a half that begins at 20 is stored as 5, and
 * `readClipart` adds the 20 again. Mirroring is -1 here but 1 for overlays; `StoredNode.flag`
 * accepts both.
 */
export const writeClipart: WriteNode<Clipart> = (clipart, place, writing) =>
  `<node ${attributes(clipart, place)}>` +
  `<xposOrnament>${cm(clipart.left - place.sheet.left)}</xposOrnament><yposOrnament>${cm(clipart.top)}</yposOrnament>` +
  `<widthOrnament>${cm(clipart.width)}</widthOrnament><heightOrnament>${cm(clipart.height)}</heightOrnament><frame/>` +
  `<rotation>${cm(clipart.angle)}</rotation><scalex>1</scalex><scaley>1</scaley>${alphaChild(clipart)}` +
  `${source(clipart)}<flipH>${clipart.flipX ? -1 : 0}</flipH><flipV>${clipart.flipY ? -1 : 0}</flipV>` +
  `${lockChildren(clipart, writing)}${name(clipart)}</node>`;

export const writeOverlay: WriteNode<Overlay> = (overlay, place, writing) => {
  const { imageWidth, imageHeight, xpos, ypos } = cornerOnSheet(overlay, place.sheet);
  // A missing vertical scale is left out, which means that it equals the horizontal one. The
  // rotation loses its full turns, so 450 becomes 90, while -90 stays as it is.
  return (
    `<node ${attributes(overlay, place)}>` +
    `<xposOrnament>${cm(xpos)}</xposOrnament><yposOrnament>${cm(ypos)}</yposOrnament>` +
    `<widthOrnament>${cm(imageWidth)}</widthOrnament><heightOrnament>${cm(imageHeight)}</heightOrnament><frame/>` +
    `<scalex>1</scalex><scaley>1</scaley><imgScaleX>${cm(overlay.imageScaleX ?? 1)}</imgScaleX>` +
    (overlay.imageScaleY ? `<imgScaleY>${cm(overlay.imageScaleY)}</imgScaleY>` : '') +
    `${lockChildren(overlay, writing)}${alphaChild(overlay)}${source(overlay)}` +
    (spansPage(overlay, place.sheet.page) ? '<spreadOverlay>true</spreadOverlay>' : '') +
    `${name(overlay)}<rotation>${cm((overlay.rotation ?? 0) % 360)}</rotation>` +
    `<flipH>${overlay.flipX ? 1 : 0}</flipH><flipV>${overlay.flipY ? 1 : 0}</flipV></node>`
  );
};

/** The placeholder for an overlay in older documents. It isn't read, because it would cover the page. */
const PLACE_HOLDER = 'white.jpg';

/** The name of the file. Older documents include its folder. */
const fileOf = (node: StoredNode): string | undefined => node.text('source')?.split('/').at(-1);

export function readOrnament(node: StoredNode): Clipart | Overlay | undefined {
  // Asked first, so the placeholder's name only matters for overlays. An ornament that doesn't
  // state its kind is read as an overlay.
  if (node.attribute('elementType') === 'clipart') return readClipart(node);
  return fileOf(node) === PLACE_HOLDER ? undefined : readOverlay(node);
}

/**
 * The name of the picture keeps its folder, unlike that of an overlay. The angle has to follow
 * `readCommon`, which sets it to 0.
 */
const readClipart = (node: StoredNode): Clipart => ({
  ...readCommon(node, 'admin'),
  elementType: 'clipart',
  left: node.number('xposOrnament') + node.sheet.left,
  top: node.number('yposOrnament'),
  width: node.number('widthOrnament'),
  height: node.number('heightOrnament'),
  angle: node.number('rotation'),
  currentImageName: node.text('source'),
});

function readOverlay(node: StoredNode): Overlay {
  const common = readCommon(node, 'admin');
  // The width only tells something on a spread: if that is 40 wide, a picture wider than 38 counts
  // as whole. The other signs of a spread are enough on their own.
  const { page } = node.sheet;
  // The older simple editor stored the whole picture with each half.
  const isWide = node.reading.namesCopies && node.number('widthOrnament') > 0.95 * page.width;
  // In older documents, only the name tells that a picture spans the spread.
  const isSpread =
    (page.kind === 'spread' && isWide) ||
    common.name === 'spread-overlay' ||
    node.text('spreadOverlay') === 'true' ||
    node.attribute('spreadOverlay') === 'true';
  // The order matters, because later values replace those of `readCommon`, such as its lock. Usual
  // values become `undefined`: with a horizontal scale of 1.2, a vertical one of 1.2 is dropped
  // and one of 0.9 is kept.
  return {
    ...common,
    ...pictureInBox(node, isSpread, {
      imageWidth: node.number('widthOrnament'),
      imageHeight: node.number('heightOrnament'),
      xpos: node.number('xposOrnament'),
      ypos: node.number('yposOrnament'),
    }),
    elementType: 'overlay',
    // The simple editor locks all ornaments, so the lock isn't the customer's.
    isLocked: node.reading.namesCopies ? undefined : common.isLocked,
    currentImageName: fileOf(node),
    imageScaleX: node.unusual('imgScaleX', 1),
    imageScaleY: node.unusual('imgScaleY', node.number('imgScaleX', 1)),
    isSpread: isSpread || undefined,
    rotation: node.unusual('rotation', 0),
  };
}
