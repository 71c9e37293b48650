import { mapPages } from '../../changes';
import { ProjectContext } from '../../context';
import { addPages, removePage } from '../../pages/page-changes';
import { PhotoRecord, photoSize } from '../../photo-record';
import { fitCover } from '../../placement/fit-cover';
import { getPageCount, movablePages } from '../../product-rules';
import { newId } from '../../new-id';
import { Page, PageObject, Project, Size, Text } from '../../project';
import { fitSpineText } from '../../pages/spine';
import { asCollage, changeLayout } from '../change-layout';
import { Placeable } from '../fill-slots';
import { Layout, LayoutIndex } from '../layout-index';
import { contentOf, Place } from '../page-side';
import { isPortrait, oneOf, searchLayouts } from '../search';
import { getLayoutType, sidesOf } from '../sides';
import { mostPhotos } from './page-suggestion';
import { planSpreads } from './spreads';

/** What depends on the screen and on chance. */
export interface Designing {
  readonly random: () => number;
  /** How large a text is once its lines are laid out; a title then moves to its place in the cover's layout. */
  readonly measure?: (text: Text) => Size;
}

export interface BookDesign {
  readonly pageCount: number;
  /** In the order in which the pages show them. */
  readonly photos: readonly PhotoRecord[];
  readonly frontCover: readonly PhotoRecord[];
  readonly backCover: readonly PhotoRecord[];
  /** How sharp and light photos are, where that is known, by `Image`. */
  readonly qualities?: ReadonlyMap<string, number>;
}

/**
 * The whole book laid out anew with these photos. Backgrounds, decorations and the customer's own texts stay; former
 * photos and blank texts go.
 */
export function designBook(
  project: Project,
  context: ProjectContext,
  layouts: LayoutIndex,
  design: BookDesign,
  { random, measure }: Designing,
): Project {
  const { product } = context;
  const long = withPageCount(project, design.pageCount, context);
  const fitted = fitSpineText(fitCover(long, product), context);
  const empty = mapPages(fitted, (page) => withoutPhotos({ project: fitted, product, page, side: 'left' }));
  const inside = empty.pages.filter(({ kind }) => kind !== 'cover');
  const spreads = inside.map((page) => {
    const sides = sidesOf(empty, page, product);
    return { left: sides.includes('left'), right: sides.includes('right') };
  });
  const { qualities } = design;
  const planning = { layouts, product, most: mostPhotos(product), random, qualities };
  const plan = planSpreads(design.photos, spreads, planning);

  const pages = new Map<string, Page>(empty.pages.map((page) => [page.id, page]));
  inside.forEach(({ id }, index) => {
    for (const side of ['left', 'right'] as const) {
      const half = plan[index]?.[side];
      const place = { project: empty, product, page: pages.get(id)!, side };
      if (half?.photos.length) pages.set(id, laidOut(place, half.layout, half.photos));
    }
  });

  const cover = empty.pages.find(({ kind }) => kind === 'cover');
  for (const [side, photos] of [['left', design.backCover] as const, ['right', design.frontCover] as const]) {
    if (!cover || !photos.length) continue;
    const place = { project: empty, product, page: pages.get(cover.id)!, side };
    pages.set(cover.id, laidOut(place, coverLayout(place, photos, layouts, random), photos, measure));
  }
  return mapPages(empty, (page) => withoutCovered(pages.get(page.id)!));
}

function laidOut(
  place: Place,
  layout: Layout | undefined,
  photos: readonly PhotoRecord[],
  measure?: Designing['measure'],
): Page {
  const changed =
    layout && changeLayout(place, layout, { add: photos, fitLongPhotos: !layout.isAcross, rank, measure });
  return changed?.page ?? asCollage(place, photos);
}

/** What the customer marked comes first, and what is too small to be printed large comes last. */
function rank(photo: Placeable): number {
  if ('elementType' in photo) return 0;
  return (photo.isFavourite ? 2 : 0) + Math.min((photo.width * photo.height) / 4e6, 1);
}

/** A cover has a title: layouts with a place for it are better than those that put it on the photo. */
function coverLayout(
  { project, page, side, product }: Place,
  photos: readonly PhotoRecord[],
  layouts: LayoutIndex,
  random: () => number,
): Layout | undefined {
  const type = getLayoutType(project, page, side, product);
  const portrait = photos.map(photoSize).filter(isPortrait).length;
  const search = { type, portrait, landscape: photos.length - portrait, orElse: 'same-count' } as const;
  const found = searchLayouts(layouts, { ...search, defaultOnly: true });
  const withTitle = found.filter(({ textCount }) => textCount);
  return oneOf(side === 'right' && withTitle.length ? withTitle : found, random);
}

/** Spreads are added and taken away before the last one. */
function withPageCount(project: Project, pageCount: number, context: ProjectContext): Project {
  const { preview } = context.product;
  const spreads = (pageCount - getPageCount(project.pages.length, preview)) / 2;
  const last = movablePages(project.pages.length, preview)[1];
  if (spreads > 0) return inOneDesign(addPages(project, last + 1, spreads, context), project);
  const surplus = project.pages.slice(last + 1 + Math.floor(spreads), last + 1);
  return surplus.reduce((shorter, { id }) => removePage(shorter, id), project);
}

const isOrnament = ({ elementType, owner }: PageObject) =>
  owner !== 'user' && (elementType === 'background' || elementType === 'overlay' || elementType === 'clipart');

/** Pages that came are dressed like those that a template has dressed, in turn. */
function inOneDesign(project: Project, before: Project): Project {
  const known = new Set(before.pages.map(({ id }) => id));
  const dressed = before.design?.themeId
    ? before.pages.slice(2, -1).filter(({ objects }) => objects.some(isOrnament))
    : [];
  let next = 0;
  return mapPages(project, (page) => {
    if (known.has(page.id) || !dressed.length) return page;
    const ornaments = dressed[next++ % dressed.length]!.objects.filter(isOrnament);
    return { ...page, objects: ornaments.map((object) => ({ ...object, elementId: newId() })) };
  });
}

/** Ornaments were put where a template had room: those that would lie on a photo now go. */
function withoutCovered(page: Page): Page {
  const photos = page.objects.filter((object) => object.elementType === 'image' && object.currentImageName);
  const isOnPhoto = ({ left, top, width, height }: PageObject) =>
    photos.some(
      (photo) =>
        left < photo.left + photo.width &&
        photo.left < left + width &&
        top < photo.top + photo.height &&
        photo.top < top + height,
    );
  const objects = page.objects.filter((object) => object.elementType !== 'clipart' || !isOnPhoto(object));
  return objects.length === page.objects.length ? page : { ...page, objects };
}

function withoutPhotos(place: Place): Page {
  const { page, product } = place;
  if (!page.objects.length) return page;
  const gone = (['left', 'right'] as const).flatMap((side) => {
    const { photos, emptyHolders, blankTexts } = contentOf({ page, product, side });
    return [...photos, ...emptyHolders, ...blankTexts];
  });
  if (!gone.length) return page;
  const objects = page.objects.filter((object) => !gone.some((each) => each === object));
  return { ...page, objects, layoutId: undefined, leftLayoutId: undefined, rightLayoutId: undefined };
}
