import type { ProductInfo } from '../../context';
import { type PageSide, sidesOf } from '../../layout/sides';
import { coverHolder } from '../../placement/placement';
import type { Page, Project } from '../../project';
import { newBackground, newOverlay, type Side } from '../../templates';
import { type PageGround, halfOfGround, layGround } from '../grounds';
import type { Resource } from './read-resources';

/** Sets the background or overlay of a page, or of one half of it. A half that isn't printed stays as it is. */
export function putGround(
  { project, page, product }: { readonly project: Project; readonly page: Page; readonly product: ProductInfo },
  resource: Resource,
  wanted?: PageSide,
): Page {
  const lay = (ground: PageGround) => layGround(page, inOtherColour(page, ground, resource));
  if (page.kind !== 'spread') return lay(groundOn(page, 'spread', resource));
  const sides = sidesOf(project, page, product);
  if (wanted && !sides.includes(wanted)) return page;
  // A customer's own picture fills one half. Designs are made for spreads, so their halves meet at the fold.
  if (wanted && resource.albumCode) return lay(groundOn(page, wanted, resource));
  const whole = groundOn(page, 'spread', resource);
  const side = wanted ?? (sides.length > 1 ? undefined : sides[0]);
  return lay(side ? halfOfGround(whole, page, side) : whole);
}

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
