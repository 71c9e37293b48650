import { fittingVariant, withoutVariant } from '../placement/shape-variants';
import type { Photo, Size } from '../project';
import { readFilters, writeFilters } from './filters';
import {
  type StoredNode,
  type WriteNode,
  alphaChild,
  lockChildren,
  readCommon,
  linkAttributes,
  withHash,
  withoutHash,
} from './node';
import { cdata, escapeXml, plainNumber, returnUpto4Decimal as cm, roundedLength } from './xml';

/** Photos missing in the shop's list are written as they were read, because the list may be incomplete. */
export const writePhoto: WriteNode<Photo> = (photo, place, writing) => {
  const { depth, sheet, isCommon } = place;
  const { width, height, currentImageName = '' } = photo;
  const record = currentImageName ? writing.context.photo(currentImageName) : undefined;
  const album = record?.albumCode ?? photo.imageAlbumCode ?? '';
  const fileName = record?.imageName ?? photo.OriginalImageName;
  const picture = currentImageName ? photo : { imageWidth: width, imageHeight: height, cropX: 0, cropY: 0 };
  const { imageWidth = width, imageHeight = height, cropX = 0, cropY = 0 } = picture;
  const own = writing.isSimple && record ? record : unzoomed(photo, imageWidth, imageHeight);
  const corner = writing.isSimple ? turnedCorner(photo) : photo;
  const filters = writeFilters(photo.filters);
  const isOnOneHalf = (photo.pageSide || writing.isSimple) && sheet.side && !isCommon;
  const side = isOnOneHalf ? ` pageSide="${sheet.side === 'left' ? 'L' : 'R'}"` : '';
  // The simple editor only chooses the mask's variant for the holder's shape if there is also a frame.
  const isExact = writing.isSimple && !photo.frameOverlayImage;
  const mask = photo.maskImage && (isExact ? fittingVariant(photo.maskImage, photo) : withoutVariant(photo.maskImage));
  return (
    `<node type="image" depth="${depth}" sn="${escapeXml(photo.slot ?? '')}" nodeId="${depth + 1}"` +
    ` owner="${photo.owner === 'admin' ? 'admin' : 'user'}" isLocked="${photo.isLocked ?? false}"${linkAttributes(photo, place)}` +
    ` isPrint="${!!currentImageName}" isEditLocked="${photo.isContentLocked ?? false}"${side}>` +
    `<holderX>${cm(corner.left - sheet.left)}</holderX><holderY>${cm(corner.top)}</holderY>` +
    `<holderWidth>${cm(width)}</holderWidth><holderHeight>${cm(height)}</holderHeight>` +
    `<holderRotation>${plainNumber(photo.angle)}</holderRotation>` +
    `<xpos>${cm(-cropX)}</xpos><ypos>${cm(-cropY)}</ypos>` +
    `<width>${cm(imageWidth)}</width><height>${cm(imageHeight)}</height>${lockChildren(photo, writing)}` +
    `<orginalWidth>${cm(own.width)}</orginalWidth><orginalHeight>${cm(own.height)}</orginalHeight>` +
    `<source>${escapeXml(record?.Image ?? currentImageName)}</source><scale>1</scale>` +
    `<borderColor>${withoutHash(photo.stroke)}</borderColor>` +
    `<borderThinkness>${plainNumber((photo.borderWidth ?? 0) + (photo.hiddenBorder ?? 0))}</borderThinkness>` +
    `<cornerRadius>${photo.roundCorners ? 10 : 0}</cornerRadius><frame/>` +
    `<rotation>${cm((photo.rotation ?? 0) % 360)}</rotation><resizeValue/>` +
    '<convolutionMatrix>0</convolutionMatrix><glowFilter>0</glowFilter><colorMatrix>0</colorMatrix>' +
    '<blurX>0</blurX><blurY>0</blurY><shadowFilter>0</shadowFilter><reflectionArr>0</reflectionArr>' +
    `<flipH>${photo.flipX ? -1 : 0}</flipH><flipV>${photo.flipY ? -1 : 0}</flipV>${alphaChild(photo)}${filters}` +
    `<optimize>${filters || photo.optimize === false ? 'no' : 'yes'}</optimize>` +
    `<AlbumSource>${currentImageName && escapeXml(album)}</AlbumSource>` +
    `<orgFileName>${currentImageName && fileName ? cdata(fileName) : ''}</orgFileName>` +
    (photo.name ? `<name>${escapeXml(photo.name)}</name>` : '') +
    (mask ? `<maskSource>${escapeXml(mask)}</maskSource>` : '') +
    (photo.frameOverlayImage ? `<frameOverlaySource>${escapeXml(photo.frameOverlayImage)}</frameOverlaySource>` : '') +
    (photo.frameOrientations ? `<frameOrientations>${escapeXml(photo.frameOrientations)}</frameOrientations>` : '') +
    (photo.trimmedEdges ? `<trimmedEdges>${photo.trimmedEdges}</trimmedEdges>` : '') +
    (photo.isDressedByDesign ? '<dressedByDesign>true</dressedByDesign>' : '') +
    placeOf(photo) +
    '</node>'
  );
};

/** The size that the holder had before the photo was shown whole. */
const placeOf = ({ isFitImage, fillWidth, fillHeight }: Photo): string =>
  isFitImage && fillWidth && fillHeight
    ? `<fillWidth>${cm(fillWidth)}</fillWidth><fillHeight>${cm(fillHeight)}</fillHeight>`
    : '';

/** The size at which the photo would just cover its holder, from the rounded lengths that are written. */
function unzoomed(holder: Size, imageWidth: number, imageHeight: number): Size {
  const [width, height] = [roundedLength(imageWidth), roundedLength(imageHeight)];
  const zoom = Math.min(width / roundedLength(holder.width), height / roundedLength(holder.height)) || 1;
  return { width: width / zoom, height: height / zoom };
}

/** How far the corner of a box moves when the box is rotated about its centre. */
function cornerShift({ width, height }: Size, angle: number): { readonly x: number; readonly y: number } {
  const [sin, cos] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
  return { x: (width - width * cos + height * sin) / 2, y: (height - width * sin - height * cos) / 2 };
}

/** The corner of a photo after its rotation, as the simple editor stores it. */
function turnedCorner(photo: Photo): Pick<Photo, 'left' | 'top'> {
  const { x, y } = cornerShift(photo, photo.angle);
  return { left: photo.left + x, top: photo.top + y };
}

/** Skips the maker's logo on older advent calendars, which has a URL instead of a file name. */
export function readPhoto(node: StoredNode): Photo | undefined {
  if (node.text('source')?.includes('://')) return undefined;
  const filters = readFilters(node.list('filters', 'filter'));
  const mask = node.text('maskSource');
  const side = node.reading.namesCopies ? node.attribute('pageSide') : undefined;
  // Some programs include the folder in the file name.
  const image = node.text('source')?.split('/').at(-1);
  const stroke = node.text('borderColor');
  return {
    ...readCommon(node, 'user'),
    ...readHolder(node),
    ...(image ? { ...readPicture(node, image), ...readPlace(node) } : {}),
    elementType: 'image',
    slot: node.attribute('sn'),
    pageSide: side === 'L' || side === 'R' ? side : undefined,
    // The simple editor also stores a colour if there is no border.
    stroke: stroke && stroke !== 'transparent' ? withHash(stroke) : undefined,
    borderWidth: node.unusual('borderThinkness', 0),
    roundCorners: node.number('cornerRadius') > 0 || undefined,
    rotation: node.unusual('rotation', 0),
    filters,
    // All programs write "no" for photos with filters, whatever the customer has chosen.
    optimize: node.text('optimize') === 'no' && !filters ? false : undefined,
    maskImage: mask && withoutVariant(mask),
    frameOverlayImage: node.text('frameOverlaySource'),
    frameOrientations: node.text('frameOrientations'),
    trimmedEdges: node.text('trimmedEdges'),
    isDressedByDesign: node.flag('dressedByDesign'),
  };
}

const readPicture = (node: StoredNode, currentImageName: string) => ({
  currentImageName,
  imageAlbumCode: node.text('AlbumSource'),
  OriginalImageName: node.text('orgFileName'),
  imageWidth: node.number('width'),
  imageHeight: node.number('height'),
  cropX: 0 - node.number('xpos'),
  cropY: 0 - node.number('ypos'),
});

function readPlace(node: StoredNode): Partial<Photo> {
  const [fillWidth, fillHeight] = [node.number('fillWidth'), node.number('fillHeight')];
  return fillWidth && fillHeight ? { isFitImage: true, fillWidth, fillHeight } : {};
}

function readHolder(node: StoredNode) {
  const [width, height] = [node.number('holderWidth'), node.number('holderHeight')];
  const angle = node.number('holderRotation');
  const shift = node.reading.isSimple ? cornerShift({ width, height }, angle) : { x: 0, y: 0 };
  const left = node.number('holderX') + node.sheet.left - shift.x;
  return { left, top: node.number('holderY') - shift.y, width, height, angle };
}
