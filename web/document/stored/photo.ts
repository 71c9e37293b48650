import { withoutVariant } from '../placement/shape-variants';
import { Photo, Size } from '../project';
import { cdata, escapeXml, plainNumber, returnUpto4Decimal as cm, roundedLength } from './xml';
import { readFilters, writeFilters } from './filters';
import { StoredNode, WriteNode, alphaChild, lockChildren, readCommon, ties, withHash, withoutHash } from './node';

/** A photo that the customer's library no longer has is written as an empty holder. */
export const writePhoto: WriteNode<Photo> = (photo, place, writing) => {
  const { depth, sheet, isCommon } = place;
  const stored = photo.currentImageName ? writing.context.photo(photo.currentImageName) : undefined;
  const { width, height } = photo;
  const picture = stored ? photo : { ...photo, imageWidth: width, imageHeight: height, cropX: 0, cropY: 0 };
  const { imageWidth = width, imageHeight = height, cropX = 0, cropY = 0 } = picture;
  const zoom = zoomOf(photo, imageWidth, imageHeight);
  const filters = writeFilters(photo.filters);
  const side = photo.pageSide && sheet.side && !isCommon ? ` pageSide="${sheet.side === 'left' ? 'L' : 'R'}"` : '';
  const mask = photo.maskImage && withoutVariant(photo.maskImage);
  return (
    `<node type="image" depth="${depth}" sn="${escapeXml(photo.sn ?? '')}" nodeId="${depth + 1}"` +
    ` owner="${photo.owner === 'admin' ? 'admin' : 'user'}" isLocked="${photo.isLocked ?? false}"${ties(photo, place)}` +
    ` isPrint="${!!stored}" isEditLocked="${photo.isContentLocked ?? false}"${side}>` +
    `<holderX>${cm(photo.left - sheet.left)}</holderX><holderY>${cm(photo.top)}</holderY>` +
    `<holderWidth>${cm(width)}</holderWidth><holderHeight>${cm(height)}</holderHeight>` +
    `<holderRotation>${plainNumber(photo.angle)}</holderRotation>` +
    `<xpos>${cm(-cropX)}</xpos><ypos>${cm(-cropY)}</ypos>` +
    `<width>${cm(imageWidth)}</width><height>${cm(imageHeight)}</height>${lockChildren(photo, writing)}` +
    `<orginalWidth>${cm(roundedLength(imageWidth) / zoom)}</orginalWidth>` +
    `<orginalHeight>${cm(roundedLength(imageHeight) / zoom)}</orginalHeight>` +
    `<source>${stored ? escapeXml(stored.Image) : ''}</source><scale>1</scale>` +
    `<borderColor>${withoutHash(photo.stroke)}</borderColor>` +
    `<borderThinkness>${plainNumber(photo.borderWidth ?? 0)}</borderThinkness>` +
    `<cornerRadius>${photo.roundCorners ? 10 : 0}</cornerRadius><frame/>` +
    `<rotation>${cm((photo.rotation ?? 0) % 360)}</rotation><resizeValue/>` +
    '<convolutionMatrix>0</convolutionMatrix><glowFilter>0</glowFilter><colorMatrix>0</colorMatrix>' +
    '<blurX>0</blurX><blurY>0</blurY><shadowFilter>0</shadowFilter><reflectionArr>0</reflectionArr>' +
    `<flipH>${photo.flipX ? -1 : 0}</flipH><flipV>${photo.flipY ? -1 : 0}</flipV>${alphaChild(photo)}${filters}` +
    `<optimize>${filters || photo.optimize === false ? 'no' : 'yes'}</optimize>` +
    `<AlbumSource>${stored ? escapeXml(stored.albumCode) : ''}</AlbumSource>` +
    `<orgFileName>${stored ? cdata(stored.imageName) : ''}</orgFileName>` +
    (photo.name ? `<name>${escapeXml(photo.name)}</name>` : '') +
    (mask ? `<maskSource>${escapeXml(mask)}</maskSource>` : '') +
    (photo.frameOverlayImage ? `<frameOverlaySource>${escapeXml(photo.frameOverlayImage)}</frameOverlaySource>` : '') +
    (photo.frameOrientations ? `<frameOrientations>${escapeXml(photo.frameOrientations)}</frameOrientations>` : '') +
    '</node>'
  );
};

/** How much larger the photo is than if it just covered its holder, counted from the lengths that are written. */
function zoomOf(holder: Size, imageWidth: number, imageHeight: number): number {
  const across = roundedLength(imageWidth) / roundedLength(holder.width);
  return Math.min(across, roundedLength(imageHeight) / roundedLength(holder.height)) || 1;
}

export function readPhoto(node: StoredNode): Photo {
  const filters = readFilters(node.list('filters', 'filter'));
  const side = node.attribute('pageSide');
  const image = node.text('source');
  const stroke = node.text('borderColor');
  return {
    ...readCommon(node, 'user'),
    ...readHolder(node),
    ...(image ? readPicture(node, image) : {}),
    elementType: 'image',
    sn: node.attribute('sn'),
    pageSide: side === 'L' || side === 'R' ? side : undefined,
    stroke: stroke && withHash(stroke),
    borderWidth: node.unusual('borderThinkness', 0),
    roundCorners: node.number('cornerRadius') > 0 || undefined,
    rotation: node.unusual('rotation', 0),
    filters,
    // Writers say "no" for every photo with filters, whatever the customer chose.
    optimize: node.text('optimize') === 'no' && !filters ? false : undefined,
    maskImage: node.text('maskSource'),
    frameOverlayImage: node.text('frameOverlaySource'),
    frameOrientations: node.text('frameOrientations'),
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

/** The simple editor turns a photo about its corner, and stores where the turned corner lies. */
function readHolder(node: StoredNode) {
  const [width, height] = [node.number('holderWidth'), node.number('holderHeight')];
  const angle = node.number('holderRotation');
  let left = node.number('holderX') + node.sheet.left;
  let top = node.number('holderY');
  if (node.reading.isSimple && angle) {
    const [sin, cos] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
    left += (width * cos - height * sin - width) / 2;
    top += (width * sin + height * cos - height) / 2;
  }
  return { left, top, width, height, angle };
}
