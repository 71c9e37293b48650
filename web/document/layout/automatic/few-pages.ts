import { type CardPart, partOfCard } from '../../card-pages';
import { mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import type { PhotoRecord } from '../../photo-record';
import { isLockedByCustomer, type Page, type Project } from '../../project';
import { newHolder } from '../../templates';
import { changeLayout } from '../change-layout';
import { needsWhole } from '../fill-slots';
import { canTurn, rotateProduct } from '../fit-to-product';
import { withoutLocked } from '../free-room';
import type { Layout, LayoutIndex } from '../layout-index';
import { contentOf, type Place, withHolders } from '../page-side';
import { type CalmPage, calmPage } from './planning/calm-page';
import { mostPhotos } from './planning/page-suggestion';

/** Automatic design of cards, mugs and wall pictures. They have a few pages, each of which stands by itself. */

/** The cost of leaving a page of a card without photos, and of putting photos where the customer may want to write. */
const COST = {
  blank: { front: 20, photos: 0.4, beside: 0 },
  taken: { front: 0, photos: 0, beside: 0.5 },
  /** For each further photo on the front, because a single photo says more. */
  further: 0.6,
} as const;

type PhotoPart = keyof typeof COST.blank;
const uses = { front: 'picture', photos: 'inside', beside: 'words' } as const;
const takesPhotos = (part: CardPart): part is PhotoPart => part in COST.blank;

interface FewPages {
  readonly project: Project;
  /** The lower the cost, the calmer the pages look. */
  readonly cost: number;
}

/** The purpose of each page, by its id. Products other than cards show photos on all pages. */
const partsOf = ({ pages }: Project, product: ProductInfo): ReadonlyMap<string, CardPart> =>
  new Map(pages.map(({ id }, index) => [id, partOfCard(product, index) ?? 'front']));

/** Gives a new postcard, mug or wall picture empty places that show where photos and words can go. */
export function withEmptyPlaces(project: Project, product: ProductInfo, layouts: LayoutIndex): Project {
  const parts = partsOf(project, product);
  return mapPages(project, (page) => {
    const part = parts.get(page.id)!;
    if (part === 'front' || part === 'photos') {
      const holder = newHolder({ left: 0, top: 0, width: page.width, height: page.height });
      return { ...page, objects: [...page.objects, holder] };
    }
    return part === 'blank' ? page : laidOut({ project, product, page, side: 'left' }, roomForWords(layouts));
  });
}

/** How many photos fit on these pages. */
export const roomOnPages = (pageIds: ReadonlySet<string>, project: Project, product: ProductInfo): number =>
  [...partsOf(project, product)].filter(([id, part]) => pageIds.has(id) && takesPhotos(part)).length *
  mostPhotos(product);

/**
 * Puts photos on some pages, in their order. A product that can be turned gets the format that suits them better,
 * unless `keepsOrientation` is set.
 */
export function designFewPages(
  project: Project,
  pageIds: ReadonlySet<string>,
  photos: readonly PhotoRecord[],
  product: ProductInfo,
  layouts: LayoutIndex,
  keepsOrientation = false,
): Project {
  const moving = withoutLocked(photos, project);
  const asItIs = spread(project, pageIds, moving, product, layouts);
  const isHeld = keepsOrientation || project.pages.some(({ objects }) => objects.some(isLockedByCustomer));
  if (isHeld || !canTurn(product)) return asItIs.project;
  const turned = spread(rotateProduct(project, product), pageIds, moving, product, layouts);
  return (turned.cost < asItIs.cost ? turned : asItIs).project;
}

/** The best way to put the remaining photos on the remaining pages. */
interface Share {
  readonly ways: readonly (CalmPage | undefined)[];
  readonly cost: number;
}

/** Finds out how many photos look best on each page, working from the last page to the first. */
function spread(
  project: Project,
  pageIds: ReadonlySet<string>,
  photos: readonly PhotoRecord[],
  product: ProductInfo,
  layouts: LayoutIndex,
): FewPages {
  const parts = partsOf(project, product);
  const places = project.pages
    .filter(({ id }) => pageIds.has(id))
    .map((page): Place => ({ project, product, page: withoutPhotos(page, product), side: 'left' }));
  const forPhotos = places.filter(({ page }) => takesPhotos(parts.get(page.id)!));
  // After the last page, no photo may be left.
  let shares: readonly Share[] = [...photos, undefined].map((photo) => ({ ways: [], cost: photo ? Infinity : 0 }));
  for (const place of forPhotos.toReversed()) {
    const part = parts.get(place.page.id) as PhotoPart;
    const behind = shares;
    const shareFrom = (from: number, count: number): Share => {
      const { ways, cost } = behind[from + count]!;
      if (!count) return { ways: [undefined, ...ways], cost: cost + COST.blank[part] };
      const way = calmPage(place, photos.slice(from, from + count), layouts, uses[part]);
      const further = part === 'front' && forPhotos.length > 1 ? COST.further * (count - 1) : 0;
      return { ways: [way, ...ways], cost: cost + way.cost + COST.taken[part] + further };
    };
    shares = behind.map((_, from) => {
      const most = Math.min(mostPhotos(product), photos.length - from);
      return Array.from({ length: most + 1 }, (_each, count) => shareFrom(from, count)).reduce((least, each) =>
        each.cost < least.cost ? each : least,
      );
    });
  }
  const { ways, cost } = shares[0]!;
  const anew = new Map(
    places.map((place) => {
      const { id } = place.page;
      const way = ways[forPhotos.indexOf(place)];
      const isForWords = !way && ['beside', 'words'].includes(parts.get(id)!);
      return [id, isForWords ? laidOut(place, roomForWords(layouts)) : laidOut(place, way?.layout, way?.photos)];
    }),
  );
  return { cost, project: mapPages(project, (page) => anew.get(page.id) ?? page) };
}

const roomForWords = (layouts: LayoutIndex): Layout | undefined =>
  layouts.withPhotos('page', 0).find(({ textCount }) => textCount);

const laidOut = (place: Place, layout: Layout | undefined, chosen: CalmPage['photos'] = []): Page =>
  (layout && changeLayout(place, layout, { chosen, showsWhole: needsWhole })?.page) ?? place.page;

function withoutPhotos(page: Page, product: ProductInfo): Page {
  const { photos, emptyHolders } = contentOf({ page, product, side: 'left' });
  const gone = new Set([...photos, ...emptyHolders]);
  return { ...page, layoutId: undefined, objects: withHolders({ page, product, side: 'left' }, [], gone) };
}
