import type { ProductInfo } from '../../context';
import { type PageSide, sidesOf } from '../../layout/sides';
import { coverHolder } from '../../placement/placement';
import type { Page, Project } from '../../project';
import { newBackground, newOverlay, type Side } from '../../templates';
import { type Ground, halfOfGround, layGround } from '../grounds';
import type { Resource } from './read-resources';

/** The page, or one half of it, with another background or overlay. A half that isn't printed stays as it is. */
export function putGround(
  { project, page, product }: { readonly project: Project; readonly page: Page; readonly product: ProductInfo },
  resource: Resource,
  wanted?: PageSide,
): Page {
  if (page.kind !== 'spread') return layGround(page, groundOn(page, 'spread', resource));
  const sides = sidesOf(project, page, product);
  if (wanted) return sides.includes(wanted) ? layGround(page, groundOn(page, wanted, resource)) : page;
  const whole = groundOn(page, 'spread', resource);
  return layGround(page, sides.length > 1 ? whole : halfOfGround(whole, page, sides[0]!));
}

function groundOn(page: Page, side: Side, resource: Resource): Ground {
  const { kind, file, size, styleId, opacity, rotation, albumCode, pixels } = resource;
  const plain = kind === 'overlay' ? newOverlay(page, side, file) : { ...newBackground(page, side), styleId };
  const seen = rotation % 180 ? { width: size.height, height: size.width } : size;
  return {
    ...plain,
    ...coverHolder(seen, plain),
    currentImageName: file,
    ...(plain.elementType === 'background' && { fill: undefined }),
    ...(opacity < 1 && { opacity }),
    ...(rotation && { rotation }),
    ...(albumCode && { owner: 'user', imageAlbumCode: albumCode, pixels }),
  };
}
