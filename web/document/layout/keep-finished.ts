import { boundsOf } from '../placement/bounds';
import { type Border, isCut, photoLookOf, withBorder, withoutLook } from '../placement/looks';
import { resizeHolder } from '../placement/placement';
import { overlapOf } from '../placement/push-neighbours';
import { bleedOf } from '../product-rules';
import { isFilled, type Page, type PageObject, type Photo, type Text } from '../project';
import { wordsIn } from '../texts/make-room';
import { bandsOf, isNote } from '../texts/text-roles';
import { areaOf, contentOf, type Place } from './page-side';

/**
 * Keeps the finishing touches of a side when its photos are laid out again: texts that stood beside the photos still
 * do, and photos get the border of the others, unless it would be cut off.
 */
export function keepFinished(place: Place, before: Page): Page {
  const page = withBorders(place, before);
  return withWordsFree({ ...place, page }, before);
}

function withBorders({ page, project }: Place, before: Page): Page {
  const known = new Map(before.objects.map((object) => [object.elementId, object]));
  const border = borderIn([before]) ?? borderIn(project.pages);
  const objects = page.objects.map((object) => {
    const was = known.get(object.elementId);
    if (!isFilled(object) || was === object) return object;
    const wasCut = was?.elementType === 'image' && isCut(was, before);
    if (isCut(object, page)) return photoLookOf(object) === 'border' && !wasCut ? withoutLook(object) : object;
    if (!border || photoLookOf(object) || (!wasCut && was)) return object;
    return { ...withBorder(object, border), isDressedByDesign: border.isDressedByDesign };
  });
  return { ...page, objects };
}

/** The border that most photos on these pages have. Photos whose border would be cut off don't count. */
function borderIn(pages: readonly Page[]): (Border & Pick<Photo, 'isDressedByDesign'>) | undefined {
  // Most books have no borders, so there is nothing to measure.
  if (!pages.some(({ objects }) => objects.some((object) => isFilled(object) && photoLookOf(object) === 'border')))
    return;
  const photos = pages.flatMap((page) =>
    page.objects.filter((object): object is Photo => isFilled(object) && !isCut(object, page)),
  );
  const bordered = photos.filter((photo) => photoLookOf(photo) === 'border');
  const [{ stroke, borderWidth, isDressedByDesign } = {}] = bordered;
  const isUsual = 2 * bordered.length > photos.length;
  return isUsual && stroke && borderWidth ? { stroke, borderWidth, isDressedByDesign } : undefined;
}

/** A photo that is closer to a text than this touches it. In centimetres. */
const NEAR = 0.15;
/** Space between texts and photos, in centimetres. */
const GAP = 0.4;

/** Clears a strip at the top or bottom of the side for texts that the photos would cover now. */
function withWordsFree(place: Place, before: Page): Page {
  const { page } = place;
  const { texts, photos, emptyHolders } = contentOf(place);
  const isOn = (text: Text, holders: readonly PageObject[]) =>
    holders.some((holder) => {
      const { left, top, width, height } = wordsIn(text);
      const near = { left: left - NEAR, top: top - NEAR, width: width + 2 * NEAR, height: height + 2 * NEAR };
      return holder.elementType === 'image' && !!overlapOf(boundsOf(holder), near);
    });
  const holders = [...photos, ...emptyHolders];
  const covered = texts.filter((text) => {
    const was = before.objects.find(({ elementId }) => elementId === text.elementId);
    return (
      !isNote(text) && !text.angle && isOn(text, holders) && was?.elementType === 'text' && !isOn(was, before.objects)
    );
  });
  if (!covered.length) return page;
  const area = roomBetweenRoles(place);
  const [top, end] = [
    Math.min(...covered.map((text) => text.top)),
    Math.max(...covered.map((text) => text.top + text.height)),
  ];
  const strip = end - top + 2 * GAP;
  if (strip > areaOf(place).height / 3) return page;
  const isAbove = (top + end) / 2 < page.height / 2;
  const bottom = area.top + area.height;
  const down = (isAbove ? area.top + GAP : bottom - strip + GAP) - top;
  const [from, to] = isAbove ? [area.top + strip, area.foot] : [area.head, bottom - strip];
  const share = (to - from) / (area.foot - area.head);
  const objects = page.objects.map((object) => {
    if (covered.includes(object as Text)) return { ...object, top: object.top + down };
    if (!holders.includes(object as Photo)) return object;
    const photo = object as Photo;
    return {
      ...resizeHolder(photo, photo.width, photo.height * share),
      top: from + (photo.top - area.head) * share,
    };
  });
  return { ...page, objects };
}

/**
 * The part of a side between its heading and its footer. Photos may fill it from `head` to `foot`, texts only within
 * the trim edges.
 */
function roomBetweenRoles(place: Place) {
  const { page, side, product, project } = place;
  const [above, below] = bandsOf(page, side, product, bleedOf(page, project, product));
  const area = areaOf(place);
  const [head, foot] = [above, page.height - below];
  const top = Math.max(area.top, head);
  return { head, foot, top, height: Math.min(area.top + area.height, foot) - top };
}
