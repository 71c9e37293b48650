import type { ProductInfo } from '../../context';
import { type PageSide, sidesOf } from '../../layout/sides';
import { coverHolder } from '../../placement/placement';
import type { Page, Project, Size } from '../../project';
import { newBackground, newOverlay, type Side } from '../../templates';
import { type PageGround, halfOfGround, layGround } from '../grounds';
import type { Resource } from './read-resources';

/** Sets the background or overlay of a page, or of one half of it. A half that isn't printed stays as it is. */
export function putGround(
  { project, page, product }: { readonly project: Project; readonly page: Page; readonly product: ProductInfo },
  resource: Resource,
  wanted?: PageSide,
): Page {
  const lay = (ground: PageGround, on = page) => layGround(on, inOtherColour(on, ground, resource));
  if (page.kind !== 'spread') return lay(groundOn(page, 'spread', resource));
  const sides = sidesOf(project, page, product);
  if (wanted && !sides.includes(wanted)) return page;
  // Across the spread, the upper and lower edges of such an overlay would be cut off.
  if (resource.kind === 'overlay' && isForOnePage(resource.size, page))
    return (wanted ? [wanted] : sides).reduce((next, side) => lay(groundOn(next, side, resource), next), page);
  // A customer's own picture fills one half. Designs are made for spreads, so their halves meet at the fold.
  if (wanted && resource.albumCode) return lay(groundOn(page, wanted, resource));
  const whole = groundOn(page, 'spread', resource);
  const side = wanted ?? (sides.length > 1 ? undefined : sides[0]);
  return lay(side ? halfOfGround(whole, page, side) : whole);
}

/** Whether the shape of a picture is clearly closer to that of one page than to that of the spread. */
const isForOnePage = (picture: Size, spread: Size): boolean =>
  picture.width / picture.height < (spread.width / spread.height) * 0.68;

/** If the new background is another colour variant of the current one, it keeps the crop and the zoom. */
function inOtherColour(page: Page, ground: PageGround, { variants }: Resource): PageGround {
  const former = page.objects.find(
    (object): object is PageGround => object.elementType === ground.elementType && object.name === ground.name,
  );
  if (!former || !variants?.includes(former.currentImageName ?? '')) return ground;
  const { imageWidth = 0, imageHeight = 0, cropX, cropY, flipX, flipY, opacity } = former;
  const isSameShape = Math.abs((imageWidth * ground.imageHeight!) / (imageHeight * ground.imageWidth!) - 1) < 0.01;
  return isSameShape ? { ...ground, imageWidth, imageHeight, cropX, cropY, flipX, flipY, opacity } : ground;
}

function groundOn(page: Page, side: Side, resource: Resource): PageGround {
  const { kind, file, size, styleId, opacity, rotation, across, down, albumCode, pixels } = resource;
  const plain = kind === 'overlay' ? newOverlay(page, side, file) : { ...newBackground(page, side), styleId };
  const seen = rotation % 180 ? { width: size.height, height: size.width } : size;
  return {
    ...plain,
    ...coverHolder(seen, plain, across, down),
    currentImageName: file,
    ...(plain.elementType === 'background' && { fill: undefined }),
    ...(opacity < 1 && { opacity }),
    ...(rotation && { rotation }),
    ...(albumCode && { owner: 'user', imageAlbumCode: albumCode, pixels }),
  };
}
