import { mapObjects, withObjectsOf, withPage } from '../changes';
import type { ProjectContext } from '../context';
import type { Place } from '../layout/page-side';
import { turned } from '../placement/bounds';
import { type Box, isFilled, type Page, type PageObject, type Photo, type Project, type Text } from '../project';
import { isSameBox } from './make-room';
import { captionName, captionOf, textRoleOf, underPhoto } from './text-roles';
import { captionInArea } from './words-area';

/** Captions belong to their photos. They lie across the lower edge, unless the customer has put them elsewhere. */

type OnPage = Omit<Place, 'side'>;

const isCaption = (object: PageObject): object is Text =>
  object.elementType === 'text' && textRoleOf(object) === 'caption';

/** Moves and resizes captions with their photos, and removes them with their photos. */
export function withCaptions(
  page: Page,
  former: Page | undefined,
  { product, isByHand }: Pick<ProjectContext, 'product'> & { readonly isByHand?: boolean },
  project: Project,
): Page {
  if (!former || page === former || !page.objects.some(isCaption)) return page;
  const photos = ({ objects }: Page) => new Map(objects.filter(isFilled).map((photo) => [captionName(photo), photo]));
  const [before, after] = [photos(former), photos(page)];
  const objects = page.objects.flatMap((object) => {
    const [was, is] = [before.get(object.name), after.get(object.name)];
    if (!isCaption(object) || !was || was === is) return [object];
    if (!is) return [];
    if (isSameBox(was, is) && was.angle === is.angle) return [object];
    const from = { project, product, page: former };
    const caption = captionOf(former, was) ?? object;
    // Changes to several objects or to the whole page have already moved the caption.
    if (!isSameBox(caption, object)) return [isInUsualPlace(caption, was, from) ? underPhoto(object, is) : object];
    return [carryCaption(object, was, is, from, isByHand)];
  });
  return withObjectsOf(page, objects);
}

/**
 * Moves a caption from the page `from` along with its photo. In another layout, a caption that lay beside its photo
 * moves onto it, because another photo may be there. If the customer resizes the photo by hand, it stays beside it.
 */
export function carryCaption(caption: Text, was: Photo, is: Photo, from: OnPage, isByHand = false): Text {
  if (isInUsualPlace(caption, was, from)) return underPhoto(caption, is);
  const isResized = !isSameBox({ ...was, left: 0, top: 0 }, { ...is, left: 0, top: 0 });
  const [start, end] = [middleOf(was), middleOf(is)];
  const { x, y } = turned({ x: middleOf(caption).x - start.x, y: middleOf(caption).y - start.y }, -was.angle);
  const wider = is.width / was.width;
  const width = caption.width * wider;
  // The caption keeps its height, and its distance from the upper or lower edge if it is there.
  const [before, after] = [was, is].map(({ height }) => (height - caption.height) / 2) as [number, number];
  const place = { x: x * wider, y: y + limited(y / before || 0, 1) * (after - before) };
  const onPhoto = { x: limited(place.x, (is.width - width) / 2), y: limited(place.y, after) };
  const moved = turned(isResized && !isByHand ? onPhoto : place, is.angle);
  return {
    ...caption,
    left: end.x + moved.x - width / 2,
    top: end.y + moved.y - caption.height / 2,
    width,
    angle: (caption.angle + is.angle - was.angle + 360) % 360,
  };
}

function isInUsualPlace(caption: Text, photo: Photo, { page, project, product }: OnPage): boolean {
  const usual = captionInArea(underPhoto(caption, photo), page, project, product);
  return isSameBox(caption, usual) && caption.angle === usual.angle;
}

const middleOf = ({ left, top, width, height }: Box) => ({ x: left + width / 2, y: top + height / 2 });

const limited = (value: number, most: number): number => Math.max(-Math.abs(most), Math.min(Math.abs(most), value));

/** The photo of one holder moves to another holder. */
export type PhotoMove = readonly [from: Photo, to: Photo];

/** Moves captions to the holders to which their photos are about to move. */
export function withCaptionsMoved(
  project: Project,
  product: ProjectContext['product'],
  moves: readonly PhotoMove[],
): Project {
  const pageOf = ({ elementId }: Photo) =>
    project.pages.find(({ objects }) => objects.some((object) => object.elementId === elementId));
  const carried = moves.flatMap(([from, to]) => {
    const [page, target] = [pageOf(from), pageOf(to)];
    const caption = page && captionOf(page, from);
    if (!caption || !target) return [];
    const moved = { ...carryCaption(caption, from, to, { project, product, page }), name: captionName(to) };
    return { page, caption, target, moved };
  });
  const taken = new Set(carried.map(({ caption }) => caption));
  return carried.reduce(
    (next, { target, moved }) => withPage(next, target.id, (each) => ({ ...each, objects: [...each.objects, moved] })),
    mapObjects(project, (object) => (taken.has(object as Text) ? undefined : object)),
  );
}
