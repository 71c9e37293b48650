import { coverHolder } from '../placement/placement';
import type { Background, Overlay, Size } from '../project';
import { readFilters, writeFilters } from './filters';
import { filledBox, spansPage } from './halves';
import {
  PIXEL,
  type Sheet,
  type StoredNode,
  type WriteNode,
  type Writing,
  alphaChild,
  lockChildren,
  readCommon,
} from './node';
import { cdata, escapeXml, returnUpto4Decimal as cm } from './xml';

/** The colour of a page without a background. */
const BLANK = '#FFFFFF';
/** The file names that older programs gave to the picture of a blank background. */
const blankPictures = ['white.jpg', 'ffffff.gif'];

/** The place of the mirrored picture's upper left corner on the sheet. */
export function cornerOnSheet(object: Background | Overlay, sheet: Sheet) {
  const box = filledBox(sheet, object.isSpread);
  const { imageWidth = box.width, imageHeight = box.height, cropX = 0, cropY = 0 } = object;
  const x = object.flipX ? imageWidth - cropX - box.width : cropX;
  const y = object.flipY ? imageHeight - cropY - box.height : cropY;
  return { imageWidth, imageHeight, xpos: box.left - x - sheet.left, ypos: -y };
}

/** The box that a stored picture fills, and the position of the box inside the picture before mirroring. */
export function pictureInBox(node: StoredNode, isSpread: boolean, picture: ReturnType<typeof cornerOnSheet>) {
  const { imageWidth, imageHeight, xpos, ypos } = picture;
  const box = filledBox(node.sheet, isSpread);
  const x = box.left - node.sheet.left - xpos;
  const y = 0 - ypos;
  return {
    ...box,
    imageWidth,
    imageHeight,
    cropX: node.flag('flipH') ? imageWidth - x - box.width : x,
    cropY: node.flag('flipV') ? imageHeight - y - box.height : y,
  };
}

const size = ({ width, height }: Size): string => `<width>${cm(width)}</width><height>${cm(height)}</height>`;
const originalSize = ({ width, height }: Size): string =>
  `<orginalWidth>${cm(width)}</orginalWidth><orginalHeight>${cm(height)}</orginalHeight>`;

/** Tolerance: lengths that differ by less are equal once they have been written. */
const HAIR = 0.002;

/**
 * Attributes for locks and the name, by which the simple editor tells the halves of a spread apart. Customers could
 * drag unlocked backgrounds away there, so all are locked, and `isFixed` marks those that the customer has locked.
 */
const locksAndName = ({ name, isLocked = false, isContentLocked = false }: Background, { isSimple }: Writing): string =>
  ` isLocked="${isSimple || isLocked}" isEditLocked="${isContentLocked}"` +
  (isSimple ? ` name="${escapeXml(name)}" isFixed="${isLocked}"` : '');

export const writeBackground: WriteNode<Background> = (background, place, writing) => {
  const image = background.currentImageName;
  if (!image) return writeColour(background, place.sheet, writing);
  const { imageWidth: width, imageHeight: height, xpos, ypos } = cornerOnSheet(background, place.sheet);
  // The simple editor covers the box with a picture of these proportions, so they have to be exact.
  const more = writing.isSimple ? 0 : PIXEL;
  const filters = writeFilters(background.filters);
  const isAdmin = background.owner === 'admin';
  const fileName = writing.context.photo(image)?.imageName ?? background.OriginalImageName;
  return (
    `<node type="background" owner="${isAdmin ? 'admin' : 'user'}" depth="0" nodeId="1"` +
    `${locksAndName(background, writing)}>` +
    `<xpos>${cm(xpos)}</xpos><ypos>${cm(ypos)}</ypos>${size({ width, height })}${style(background)}` +
    `<source>${escapeXml(image)}</source><colorCode/><resizeValue>1</resizeValue>` +
    originalSize({ width: width + more, height: height + more }) +
    lockChildren(background, writing) +
    `<flipH>${background.flipX ? 1 : 0}</flipH><flipV>${background.flipY ? 1 : 0}</flipV><scale>1</scale>` +
    alphaChild(background) +
    `<AlbumSource>${escapeXml(background.imageAlbumCode ?? writing.context.albumCode)}</AlbumSource>` +
    (fileName ? `<orgFileName>${cdata(fileName)}</orgFileName>` : '') +
    (spansPage(background, place.sheet.page) ? '<spreadBackground>true</spreadBackground>' : '') +
    `<rotation>${cm((background.rotation ?? 0) % 360)}</rotation>${filters}` +
    `<optimize>${filters || isAdmin || background.optimize === false ? 'no' : 'yes'}</optimize><name>${escapeXml(background.name)}</name>` +
    `${pixelsOf(background)}${pictureColour(background)}</node>`
  );
};

const pixelsOf = ({ pixels }: Background): string =>
  pixels ? `<pixelWidth>${pixels.width}</pixelWidth><pixelHeight>${pixels.height}</pixelHeight>` : '';

const pictureColour = ({ pictureColour: colour }: Background): string =>
  colour ? `<pictureColor>${escapeXml(colour)}</pictureColor>` : '';

const style = ({ styleId }: Background): string => (styleId ? `<styleId>${escapeXml(styleId)}</styleId>` : '');

const sizeOf = ({ width, page }: Sheet): Size => ({ width, height: page.height });

const writeColour = (background: Background, sheet: Sheet, writing: Writing): string =>
  `<node type="background" bgType="rect" owner="${background.owner ?? 'user'}" depth="0" nodeId="1"` +
  `${locksAndName(background, writing)}>` +
  `<xpos>0</xpos><ypos>0</ypos>${size(sizeOf(sheet))}${style(background)}` +
  `<colorCode>${escapeXml(background.fill ?? BLANK)}</colorCode><resizeValue>1</resizeValue>` +
  `${originalSize(sizeOf(sheet))}<flipH>0</flipH><flipV>0</flipV><scale>1</scale>` +
  `<alpha>${background.opacity ?? 1}</alpha>` +
  (writing.isInpage && background.hasHint !== undefined ? `<bda>${background.hasHint}</bda>` : '') +
  (spansPage(background, sheet.page) ? '<spreadBackground>true</spreadBackground>' : '') +
  `<rotation>0.0000</rotation><optimize>no</optimize><name>${escapeXml(background.name)}</name></node>`;

/** Production needs a background on every sheet. */
export const writeBlankBackground = (sheet: Sheet, { isSimple }: Writing): string =>
  `<node type="background" owner="admin" depth="0" nodeId="1" isLocked="${isSimple}" isEditLocked="false">` +
  `<xpos>0</xpos><ypos>0</ypos>${size(sizeOf(sheet))}<colorCode>${BLANK}</colorCode><resizeValue>1</resizeValue>` +
  `${originalSize(sizeOf(sheet))}<flipH>0</flipH><flipV>0</flipV><scale>1</scale><alpha>1</alpha><AlbumSource/>` +
  '<spreadBackground>false</spreadBackground><rotation>0.0000</rotation><optimize>no</optimize>' +
  '<name>spread-background</name></node>';

/** Reads a background. `undefined` for the blank one, which is the page itself. */
export function readBackground(node: StoredNode): Background | undefined {
  const image = node.text('source');
  // The simple editor locks all backgrounds in its documents. Our older documents have no `isFixed`.
  const lock = node.attribute('isFixed') ?? (node.reading.namesCopies ? undefined : node.attribute('isLocked'));
  const common = {
    ...readCommon(node, 'admin'),
    elementType: 'background',
    isLocked: lock === 'true' || undefined,
    styleId: node.text('styleId'),
  } as const;
  const isWide = node.reading.namesCopies && node.number('width') > 0.75 * node.sheet.page.width;
  const isSpread = node.text('spreadBackground') === 'true' || (node.sheet.page.kind === 'spread' && isWide);
  if (!image || blankPictures.includes(image)) {
    const fill = node.text('colorCode') ?? BLANK;
    const isBlank = !node.attribute('bgType') && fill.toUpperCase() === BLANK;
    return isBlank
      ? undefined
      : { ...common, ...filledBox(node.sheet, isSpread), fill, isSpread: isSpread || undefined };
  }
  const filters = readFilters(node.list('filters', 'filter'));
  const pixels = { width: node.number('pixelWidth'), height: node.number('pixelHeight') };
  return {
    ...common,
    ...(node.reading.isSimple ? filling(node, isSpread) : picture(node, isSpread)),
    currentImageName: image,
    imageAlbumCode: node.text('AlbumSource'),
    OriginalImageName: node.text('orgFileName'),
    isSpread: isSpread || undefined,
    rotation: node.unusual('rotation', 0),
    filters,
    // All programs write "no" for backgrounds of a design and for those with filters.
    optimize: common.owner === 'user' && node.text('optimize') === 'no' && !filters ? false : undefined,
    pixels: pixels.width ? pixels : undefined,
    pictureColour: node.text('pictureColor'),
  };
}

const picture = (node: StoredNode, isSpread: boolean) =>
  pictureInBox(node, isSpread, {
    imageWidth: node.number('width'),
    imageHeight: node.number('height'),
    xpos: node.number('xpos'),
    ypos: node.number('ypos'),
  });

/** The simple editor used to centre each picture, let it cover the box, and store the size of the box. */
function filling(node: StoredNode, isSpread: boolean) {
  const box = filledBox(node.sheet, isSpread);
  const isBoxSized = Math.abs(node.number('width') - box.width) + Math.abs(node.number('height') - box.height) < HAIR;
  if (!node.reading.namesCopies && !isBoxSized) return picture(node, isSpread);
  // Some older documents have the place of the picture in these values.
  if (node.text('pictureWidth'))
    return {
      ...box,
      imageWidth: node.number('pictureWidth'),
      imageHeight: node.number('pictureHeight'),
      cropX: node.number('pictureX'),
      cropY: node.number('pictureY'),
    };
  return { ...box, ...coverHolder({ width: node.number('orginalWidth'), height: node.number('orginalHeight') }, box) };
}
