import { Background, Overlay } from '../project';
import { coverHolder } from '../placement/placement';
import { escapeXml, returnUpto4Decimal as cm } from './xml';
import { readFilters, writeFilters } from './filters';
import { filledBox, spansPage } from './halves';
import { PIXEL, Sheet, StoredNode, WriteNode, Writing, alphaChild, lockChildren, readCommon } from './node';

/** What a page shows that has no background. */
const BLANK = '#FFFFFF';
/** Names that older programs gave the picture of a blank background. */
const blankPictures = ['white.jpg', 'ffffff.gif'];

/** Where the upper left corner of the mirrored picture lies on the sheet. */
export function cornerOnSheet(object: Background | Overlay, sheet: Sheet) {
  const box = filledBox(sheet, object.isSpread);
  const { imageWidth = box.width, imageHeight = box.height, cropX = 0, cropY = 0 } = object;
  const x = object.flipX ? imageWidth - cropX - box.width : cropX;
  const y = object.flipY ? imageHeight - cropY - box.height : cropY;
  return { imageWidth, imageHeight, xpos: box.left - x - sheet.left, ypos: -y };
}

/** A stored picture in the box that it fills: how far the box lies inside it, before mirroring. */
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

const size = (width: number, height: number): string => `<width>${cm(width)}</width><height>${cm(height)}</height>`;
const originalSize = (width: number, height: number): string =>
  `<orginalWidth>${cm(width)}</orginalWidth><orginalHeight>${cm(height)}</orginalHeight>`;

export const writeBackground: WriteNode<Background> = (background, place, writing) => {
  const image = background.currentImageName;
  if (!image) return writeColour(background, place.sheet, writing);
  const { imageWidth, imageHeight, xpos, ypos } = cornerOnSheet(background, place.sheet);
  const filters = writeFilters(background.filters);
  const isAdmin = background.owner === 'admin';
  return (
    `<node type="background" owner="${isAdmin ? 'admin' : 'user'}" depth="0" nodeId="1"` +
    ` isLocked="${background.isLocked ?? false}" isEditLocked="${background.isContentLocked ?? false}">` +
    `<xpos>${cm(xpos)}</xpos><ypos>${cm(ypos)}</ypos>${size(imageWidth, imageHeight)}${style(background)}` +
    `<source>${escapeXml(image)}</source><colorCode/><resizeValue>1</resizeValue>` +
    originalSize(imageWidth + PIXEL, imageHeight + PIXEL) +
    lockChildren(background, writing) +
    `<flipH>${background.flipX ? 1 : 0}</flipH><flipV>${background.flipY ? 1 : 0}</flipV><scale>1</scale>` +
    alphaChild(background) +
    `<AlbumSource>${escapeXml(background.imageAlbumCode ?? writing.context.albumCode)}</AlbumSource>` +
    (spansPage(background, place.sheet) ? '<spreadBackground>true</spreadBackground>' : '') +
    `<rotation>${cm((background.rotation ?? 0) % 360)}</rotation>${filters}` +
    `<optimize>${filters || isAdmin ? 'no' : 'yes'}</optimize><name>${escapeXml(background.name)}</name></node>`
  );
};

const style = ({ styleId }: Background): string => (styleId ? `<styleId>${escapeXml(styleId)}</styleId>` : '');

const writeColour = (background: Background, sheet: Sheet, { isInpage }: Writing): string =>
  `<node type="background" bgType="rect" owner="${background.owner ?? 'user'}" depth="0" nodeId="1"` +
  ` isLocked="${background.isLocked ?? false}" isEditLocked="${background.isContentLocked ?? false}">` +
  `<xpos>0</xpos><ypos>0</ypos>${size(sheet.width, sheet.page.height)}${style(background)}` +
  `<colorCode>${escapeXml(background.fill ?? BLANK)}</colorCode><resizeValue>1</resizeValue>` +
  `${originalSize(sheet.width, sheet.page.height)}<flipH>0</flipH><flipV>0</flipV><scale>1</scale>` +
  `<alpha>${background.opacity ?? 1}</alpha>` +
  (isInpage && background.bda !== undefined ? `<bda>${background.bda}</bda>` : '') +
  (spansPage(background, sheet) ? '<spreadBackground>true</spreadBackground>' : '') +
  `<rotation>0.0000</rotation><optimize>no</optimize><name>${escapeXml(background.name)}</name></node>`;

/** Production wants a background on every sheet. */
export const writeBlankBackground = ({ width, page }: Sheet): string =>
  '<node type="background" owner="admin" depth="0" nodeId="1" isLocked="false" isEditLocked="false">' +
  `<xpos>0</xpos><ypos>0</ypos>${size(width, page.height)}<colorCode>${BLANK}</colorCode><resizeValue>1</resizeValue>` +
  `${originalSize(width, page.height)}<flipH>0</flipH><flipV>0</flipV><scale>1</scale><alpha>1</alpha><AlbumSource/>` +
  '<spreadBackground>false</spreadBackground><rotation>0.0000</rotation><optimize>no</optimize>' +
  '<name>spread-background</name></node>';

/** Nothing for the blank background, which is the page itself. */
export function readBackground(node: StoredNode): Background | undefined {
  const image = node.text('source');
  const common = { ...readCommon(node, 'admin'), elementType: 'background', styleId: node.text('styleId') } as const;
  const isWide = node.reading.isSimple && node.number('width') > 0.75 * node.sheet.page.width;
  const isSpread = node.text('spreadBackground') === 'true' || (node.sheet.page.kind === 'spread' && isWide);
  if (!image || blankPictures.includes(image)) {
    const fill = node.text('colorCode') ?? BLANK;
    const isBlank = !node.attribute('bgType') && fill.toUpperCase() === BLANK;
    return isBlank
      ? undefined
      : { ...common, ...filledBox(node.sheet, isSpread), fill, isSpread: isSpread || undefined };
  }
  const filters = readFilters(node.list('filters', 'filter'));
  return {
    ...common,
    ...(node.reading.isSimple ? filling(node, isSpread) : picture(node, isSpread)),
    currentImageName: image,
    imageAlbumCode: node.text('AlbumSource'),
    isSpread: isSpread || undefined,
    rotation: node.unusual('rotation', 0),
    filters,
  };
}

const picture = (node: StoredNode, isSpread: boolean) =>
  pictureInBox(node, isSpread, {
    imageWidth: node.number('width'),
    imageHeight: node.number('height'),
    xpos: node.number('xpos'),
    ypos: node.number('ypos'),
  });

/** The simple editor always fills the box with the picture, centred, and stores the box's size. */
function filling(node: StoredNode, isSpread: boolean) {
  const box = filledBox(node.sheet, isSpread);
  return { ...box, ...coverHolder({ width: node.number('orginalWidth'), height: node.number('orginalHeight') }, box) };
}
